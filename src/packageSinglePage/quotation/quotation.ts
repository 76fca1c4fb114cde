import { formatCost } from '@/components/record/pricedLine'
import type { PricedLine } from '@/components/record/pricedLine'
import { Enums } from '@/enums'
import type { FieldValue } from '@/types/common'
import type { ChargedLine } from '@/types/portal'
import type { FlowQuotationResponse, QuotationItem, RepairQuotationResponse } from '@/types/progress'
import { multiply, toDecimal } from '@/utils/decimal'
import type { Numeric } from '@/utils/decimal'
import { parseJson } from '@/utils/json'
import { calculateCharges } from '../signing/charges'

/** Quotation for a repair, with its totals. */
interface Quotation extends ReturnType<typeof calculateCharges> {
  parts: ChargedLine[]
  services: ChargedLine[]
  discount: number
  repairContent?: string
}

const round = (amount: Numeric, digits: number) => toDecimal(amount).round(digits).toNumber()

/**
 * Calculates the quotation of a repair by mail without a workflow. All lines are rounded to 4 decimals. The totals add
 * up the rounded services, but the unrounded spare parts.
 */
export function getRepairQuotation({ send_repair, goods_record = [], service_record = [] }: RepairQuotationResponse): Quotation {
  const roundLine = (line: ChargedLine) => ({ ...line, sale_price: round(line.sale_price, 4), total_money: round(line.total_money, 4) })
  const services = service_record.map(roundLine)
  const discount = toDecimal(send_repair?.off_price).toNumber()
  return {
    parts: goods_record.map(roundLine),
    services,
    discount,
    repairContent: send_repair?.repair_content,
    ...calculateCharges(goods_record, services, discount),
  }
}

/** Calculates the quotation of an order with a workflow. The backend doesn't send the totals of its lines. */
export function getFlowQuotation({ goods_list = [], service_list = [], off_price, repair_content }: FlowQuotationResponse): Quotation {
  const addTotal = (line: ChargedLine) => {
    const sale_price = round(line.sale_price, 8)
    return { ...line, sale_price, total_money: round(multiply(line.number, sale_price), 8) }
  }
  const [parts, services] = [goods_list, service_list].map(lines => lines.map(addTotal))
  const discount = toDecimal(off_price).toNumber()
  return { parts, services, discount, repairContent: repair_content, ...calculateCharges(parts, services, discount) }
}

/**
 * Converts spare parts or services to the texts in a quotation. `toPricedLines` in `signing/charges.ts` returns those
 * for finished orders.
 */
export function toQuotedLines(lines: ChargedLine[]) {
  return lines.map(({ service, goods, ...line }): PricedLine => ({
    name: service?.name || goods?.name || Enums.EMPTY_TEXT,
    standardAndCode: goods ? `规格 ${goods.standard || Enums.EMPTY_TEXT}\u00A0\u00A0编号 ${goods.code || Enums.EMPTY_TEXT}` : '',
    cost: formatCost(line),
  }))
}

/** Returns the items that the enterprise shows or hides in the quotation. */
export const getItems = ({ form_json }: FlowQuotationResponse) => parseJson<QuotationItem[]>(form_json || '', [])

/**
 * Returns the items that the enterprise shows in the quotation, in the order that the enterprise has set. `extension`
 * is the value of an extension field.
 */
export function getVisibleItems({ form_json, fieldValueList = [] }: FlowQuotationResponse): (QuotationItem & { extension?: FieldValue })[] {
  return getItems({ form_json })
    .filter(({ is_enable }) => is_enable === Enums.BOOL.YES.v)
    .sort((a, b) => (a.order_number ?? 0) - (b.order_number ?? 0))
    .map(item => ({
      ...item,
      extension: item.is_system_definition === Enums.BOOL.NO.v
        ? fieldValueList.find(({ field_name }) => field_name === item.name)
        : undefined,
    }))
}
