import type { Numeric } from '@/utils/decimal'
import { parseFloatBySystem } from '@/utils/number'

/** Part or service in `PricedLines`. */
export interface PricedLine {
  name: string
  /** Warehouse that the part was taken from, and the color of its tag. */
  warehouse?: string
  warehouseColor?: string
  standardAndCode?: string
  cost: string
}

interface Cost {
  number: Numeric
  sale_price: Numeric
  total_money?: Numeric
}

/**
 * Formats an amount with up to 8 decimals. Further ones are cut off, so that the text never shows more than the actual
 * amount.
 */
export const formatAmount = (amount: Numeric) => String(parseFloatBySystem(amount, 8))

/** Formats a cost with its calculation, for example "2×120=￥240". */
export function formatCost({ number, sale_price, total_money }: Cost, times = '×', equals = '=') {
  return `${formatAmount(number)}${times}${formatAmount(sale_price)}${equals}￥${formatAmount(total_money)}`
}
