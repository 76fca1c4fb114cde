import type { ChargedLine } from '@/types/portal'
import { subtract, sumOf } from '@/utils/decimal'
import type { Numeric } from '@/utils/decimal'
import { parseFloatBySystem } from '@/utils/number'

/** Amounts are cut, never rounded, so that nobody signs for more than was charged. */
export const shown = (amount: Numeric) => String(parseFloatBySystem(amount || 0, 8))

export function chargesOf(parts: ChargedLine[], services: ChargedLine[], discount: Numeric) {
  const [partsMoney, servicesMoney] = [parts, services].map(lines => sumOf(lines, 'total_money'))
  return { partsMoney, servicesMoney, total: subtract(sumOf([{ money: partsMoney }, { money: servicesMoney }], 'money'), discount) }
}
