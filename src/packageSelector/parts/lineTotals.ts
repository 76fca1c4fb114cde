import type { Row } from '@/components/selector/selectorTypes'
import { multiply, toDecimal } from '@/utils/decimal'
import type { Numeric } from '@/utils/decimal'

const getTotal = (price: Numeric, number: Numeric) => toDecimal(multiply(price, number)).round(8).toNumber()

/** Adds the quantity and the total price to a selected service. */
export function toServiceLine(row: Row) {
  const number = Number(row.number) || 1
  return { ...row, service_id: row.resultId, number, total_money: getTotal(row.sale_price, number) }
}

export const getPartPrice = (row: Row) => row.goods ? row.goods.selling_money : row.selling_money

/** Adds the quantity and the total price to a selected spare part. */
export function toPartLine(row: Row) {
  const count = Number(row.count) || 1
  return { ...row, stock_id: row.resultId, count, total_money: getTotal(getPartPrice(row), count) }
}
