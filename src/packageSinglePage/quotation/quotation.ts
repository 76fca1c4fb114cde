import { costOf } from '@/components/record/priced'
import type { PricedLine } from '@/components/record/priced'
import { Enums } from '@/enums'
import type { FieldValue } from '@/types/common'
import type { ChargedLine } from '@/types/portal'
import type { FlowQuotationAnswer, QuotationItem, RepairQuotationAnswer } from '@/types/progress'
import { multiply, toDecimal } from '@/utils/decimal'
import type { Numeric } from '@/utils/decimal'
import { parseJson } from '@/utils/json'
import { chargesOf } from '../signing/charges'

/** Quotation for a repair, with its totals. */
interface Quotation extends ReturnType<typeof chargesOf> {
  parts: ChargedLine[]
  services: ChargedLine[]
  discount: number
  plan?: string
}

const rounded = (amount: Numeric, digits: number) => toDecimal(amount).round(digits).toNumber()

/** Calculates the quotation of a repair by mail. Services are rounded before they are added up, spare parts aren't. */
export function repairQuotation({ send_repair, goods_record = [], service_record = [] }: RepairQuotationAnswer): Quotation {
  const shown = (line: ChargedLine) => ({ ...line, sale_price: rounded(line.sale_price, 4), total_money: rounded(line.total_money, 4) })
  const services = service_record.map(shown)
  const discount = toDecimal(send_repair?.off_price).toNumber()
  return { parts: goods_record.map(shown), services, discount, plan: send_repair?.repair_content, ...chargesOf(goods_record, services, discount) }
}

/** Calculates the quotation of an order with a workflow. The backend doesn't send the totals of its lines. */
export function flowQuotation({ goods_list = [], service_list = [], off_price, repair_content }: FlowQuotationAnswer): Quotation {
  const priced = (line: ChargedLine) => {
    const sale_price = rounded(line.sale_price, 8)
    return { ...line, sale_price, total_money: rounded(multiply(line.number, sale_price), 8) }
  }
  const [parts, services] = [goods_list, service_list].map(lines => lines.map(priced))
  const discount = toDecimal(off_price).toNumber()
  return { parts, services, discount, plan: repair_content, ...chargesOf(parts, services, discount) }
}

/** Converts spare parts or services to the texts that the customer sees. */
export function quotedLines(lines: ChargedLine[]) {
  return lines.map(({ service, goods, ...line }): PricedLine => ({
    name: service?.name || goods?.name || Enums.EMPTY_TEXT,
    kind: goods ? `规格 ${goods.standard || Enums.EMPTY_TEXT}\u00A0\u00A0编号 ${goods.code || Enums.EMPTY_TEXT}` : '',
    cost: costOf(line),
  }))
}

/** Returns the items that the enterprise shows in the quotation, in its order. Extension fields have a `row`. */
export function shownItems({ form_json, fieldValueList = [] }: FlowQuotationAnswer): (QuotationItem & { row?: FieldValue })[] {
  return parseJson<QuotationItem[]>(form_json || '', [])
    .filter(({ is_enable }) => is_enable === 1)
    .sort((a, b) => (a.order_number ?? 0) - (b.order_number ?? 0))
    .map(item => ({ ...item, row: item.is_system_definition === 2 ? fieldValueList.find(({ field_name }) => field_name === item.name) : undefined }))
}
