import type { Numeric } from '@/utils/decimal'
import { parseFloatBySystem } from '@/utils/number'

/** A part or a service as `PricedLines` shows it. */
export interface PricedLine {
  name: string
  /** The warehouse from which it came, with the colour of its tag. */
  ware?: string
  wareColor?: string
  /** Its size and its code. */
  kind?: string
  cost: string
}

interface Cost {
  number: Numeric
  sale_price: Numeric
  total_money?: Numeric
}

/** Amounts are cut, never rounded, so that nobody signs for more than was charged. */
export const shown = (amount: Numeric) => String(parseFloatBySystem(amount, 8))

/** "2×120=￥240", as what was charged says it. */
export function costOf({ number, sale_price, total_money }: Cost, times = '×', equals = '=') {
  return `${shown(number)}${times}${shown(sale_price)}${equals}￥${shown(total_money)}`
}
