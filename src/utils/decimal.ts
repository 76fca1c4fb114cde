import Big from 'big.js'

export type Numeric = number | string | null | undefined

/** Only quotients are ever rounded, and later than anybody sees. */
Big.DP = 40

/** The number that a value begins with ("12.5kg" is 12.5); 0 for an empty or unreadable value. */
export function toDecimal(value: Numeric) {
  return new Big(/^\s*(-?(?:\d+\.?\d*|\.\d+)(?:e[-+]?\d+)?)/i.exec(String(value))?.[1] ?? 0)
}

export const add = (a: Numeric, b: Numeric) => toDecimal(a).plus(toDecimal(b)).toNumber()

export const subtract = (a: Numeric, b: Numeric) => toDecimal(a).minus(toDecimal(b)).toNumber()

export const multiply = (a: Numeric, b: Numeric) => a && b ? toDecimal(a).times(toDecimal(b)).toNumber() : 0

/** The quotient to 8 significant digits, as formulas want it: whoever divides by 0 gets Infinity. */
export function divideGongshi(a: Numeric, b: Numeric) {
  const [dividend, divisor] = [a, b].map(toDecimal)
  return divisor.eq(0) ? dividend.toNumber() / 0 : dividend.div(divisor).prec(8).toNumber()
}

/** The quotient to 8 significant digits; 0 when there is nothing to divide or to divide by. */
export const divide = (a: Numeric, b: Numeric) => a && !toDecimal(b).eq(0) ? divideGongshi(a, b) : 0

/** A percentage cut down to a whole number; it may exceed 100. */
export function wholePercent(done: Numeric, total: Numeric) {
  const [part, whole] = [done, total].map(toDecimal)
  return part.gt(0) && whole.gt(0) ? part.times(100).div(whole).round(0, Big.roundDown).toNumber() : 0
}

/** The exact sum of what the records hold under a key, rounded to 8 decimals. */
export function sumOf<K extends string>(records: Partial<Record<K, Numeric>>[], key: K) {
  return records.reduce((sum, record) => sum.plus(toDecimal(record[key])), toDecimal(0)).round(8).toNumber()
}
