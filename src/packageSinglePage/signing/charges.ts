import { formatCost } from '@/components/record/pricedLines'
import type { PricedLine } from '@/components/record/pricedLines'
import { Enums } from '@/enums'
import type { ChargedLine } from '@/types/portal'
import { subtract, sumField } from '@/utils/decimal'
import type { Numeric } from '@/utils/decimal'

/** Converts spare parts or services to the texts that the customer sees. */
export function toPricedLines(lines: ChargedLine[]) {
  return lines.map(({ service, goods, goods_name = '', out_ware_name, ...line }): PricedLine => ({
    name: service?.name || goods?.name || goods_name,
    ware: out_ware_name,
    wareColor: Enums.TAG_COLOR.GREEN.v,
    kind: goods ? `规格/型号: ${goods.standard || Enums.EMPTY_TEXT}/${goods.code || Enums.EMPTY_TEXT}` : '',
    cost: formatCost(line, ' x ', ' = '),
  }))
}

export function calculateCharges(parts: ChargedLine[], services: ChargedLine[], discount: Numeric) {
  const [partsMoney, servicesMoney] = [parts, services].map(lines => sumField(lines, 'total_money'))
  return { partsMoney, servicesMoney, total: subtract(sumField([{ money: partsMoney }, { money: servicesMoney }], 'money'), discount) }
}
