import { formatCost } from '@/components/record/pricedLine'
import type { PricedLine } from '@/components/record/pricedLine'
import { Enums } from '@/enums'
import type { ChargedLine } from '@/types/portal'
import { subtract, sumField } from '@/utils/decimal'
import type { Numeric } from '@/utils/decimal'

/** Converts the spare parts or services of a finished order to the texts that the customer sees. */
export function toPricedLines(lines: ChargedLine[]) {
  return lines.map(({ service, goods, goods_name = '', out_ware_name, ...line }): PricedLine => ({
    name: service?.name || goods?.name || goods_name,
    warehouse: out_ware_name,
    warehouseColor: Enums.TAG_COLOR.GREEN.v,
    standardAndCode: goods ? `规格/型号: ${goods.standard || Enums.EMPTY_TEXT}/${goods.code || Enums.EMPTY_TEXT}` : '',
    cost: formatCost(line, ' x ', ' = '),
  }))
}

export function calculateCharges(parts: ChargedLine[], services: ChargedLine[], discount: Numeric) {
  const [partsMoney, servicesMoney] = [parts, services].map(lines => sumField(lines, 'total_money'))
  return { partsMoney, servicesMoney, total: subtract(sumField([{ money: partsMoney }, { money: servicesMoney }], 'money'), discount) }
}
