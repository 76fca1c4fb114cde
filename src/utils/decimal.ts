import Big from 'big.js'

export type Numeric = number | string | null | undefined

/** Calculates quotients with 40 decimal places, so that only final results are rounded. */
Big.DP = 40

/** Returns the number at the start of a value ("12.5kg" is 12.5), or 0 if there is none. */
export function toDecimal(value: Numeric) {
  return new Big(/^\s*(-?(?:\d+\.?\d*|\.\d+)(?:e[-+]?\d+)?)/i.exec(String(value))?.[1] ?? 0)
}

export const add = (a: Numeric, b: Numeric) => toDecimal(a).plus(toDecimal(b)).toNumber()

export const subtract = (a: Numeric, b: Numeric) => toDecimal(a).minus(toDecimal(b)).toNumber()

export const multiply = (a: Numeric, b: Numeric) => a && b ? toDecimal(a).times(toDecimal(b)).toNumber() : 0

/** Divides two numbers in a formula. Returns 8 significant digits, or Infinity or NaN if the divisor is 0. */
export function divideGongshi(a: Numeric, b: Numeric) {
  const [dividend, divisor] = [a, b].map(toDecimal)
  return divisor.eq(0) ? dividend.toNumber() / 0 : dividend.div(divisor).prec(8).toNumber()
}

/** Like `divideGongshi`, but returns 0 if the divisor is 0 or one of the values is missing. */
export const divide = (a: Numeric, b: Numeric) => a && !toDecimal(b).eq(0) ? divideGongshi(a, b) : 0

/** Returns a percentage, rounded down to an integer. It can exceed 100. */
export function getWholePercent(done: Numeric, total: Numeric) {
  const [part, whole] = [done, total].map(toDecimal)
  return part.gt(0) && whole.gt(0) ? part.times(100).div(whole).round(0, Big.roundDown).toNumber() : 0
}

/** Returns the sum of a field over all records, rounded to 8 decimal places. */
export function sumField<K extends string>(records: Partial<Record<K, Numeric>>[], key: K) {
  return records.reduce((sum, record) => sum.plus(toDecimal(record[key])), toDecimal(0)).round(8).toNumber()
}
