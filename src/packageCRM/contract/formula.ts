import { add, divide, multiply, subtract } from '@/utils/decimal'

/** Quoted texts and references such as "${goods.name}" are strings. */
export type FormulaValue = number | string

type Operation = (a: FormulaValue, b: FormulaValue) => number

const largest = 999999999

/** Checks and converts an operand. An empty text counts as 0, any other text has to be a number. */
function operand(value: FormulaValue) {
  if (typeof value === 'number' || value === '')
    return value
  if (!value.trim() || Number.isNaN(Number(value)))
    throw new Error(`Not a number: ${value}`)
  return Number(value)
}

/** Returns Infinity if an operand is infinite, because the decimal functions would treat it as 0. */
function exactly(operation: Operation): Operation {
  return (a, b) =>
    [a, b].some(value => Math.abs(Number(value)) === Infinity) ? Infinity : operation(a, b)
}

const sums: Record<string, Operation> = {
  '+': exactly((a, b) => add(operand(a), operand(b))),
  '-': exactly((a, b) => subtract(operand(a), operand(b))),
}

const products: Record<string, Operation> = {
  '*': exactly((a, b) => multiply(operand(a), operand(b))),
  // A divisor may also be a text that only starts with a number, such as '4abc'.
  '/': exactly((a, b) => divide(operand(a), b)),
}

const comparisons: Record<string, (a: FormulaValue, b: FormulaValue) => boolean> = {
  '>=': (a, b) => a >= b,
  '<=': (a, b) => a <= b,
  '==': (a, b) => a === b,
  '!=': (a, b) => a !== b,
  '>': (a, b) => a > b,
  '<': (a, b) => a < b,
}

const wholes: Record<string, (value: number) => number> = { ceiling: Math.ceil, floor: Math.floor, round: Math.round, trunc: Math.trunc }

/**
 * Parses and evaluates a formula in one pass:
 *
 *     sum        product { (+|-) product }
 *     product    operand { (*|/) operand }
 *     operand    ( sum ) | CASE( condition, sum { ; condition, sum } ) | TRUNC( sum )
 *                | ROUNDUP( sum, sum ) | ROUNDDOWN( sum, sum ) | (ceiling|floor|round) operand
 *                | number | "text" | 'text' | ${name.name}
 *     condition  comparison [ (&&|||) comparison ]
 *
 * Keywords are either all uppercase or all lowercase. All CASE branches are evaluated, so an error in any of them makes
 * the formula invalid.
 */
function compute(text: string): FormulaValue {
  let at = 0

  /** Consumes the pattern at the current position and the spaces after it. Returns undefined if it doesn't match. */
  function take(pattern: RegExp) {
    pattern.lastIndex = at
    const [all, token = all] = pattern.exec(text) ?? []
    if (all === undefined)
      return
    at += all.length
    while (/\s/.test(text.charAt(at)))
      at++
    return token
  }

  function need(pattern: RegExp) {
    return take(pattern) ?? fail()
  }

  function fail(): never {
    throw new Error(`Unexpected at ${at}: ${text}`)
  }

  /** Evaluates operators of the same precedence from left to right. */
  function chain(part: () => FormulaValue, operator: RegExp, operations: Record<string, Operation>) {
    let value = part()
    for (let sign = take(operator); sign; sign = take(operator))
      value = operations[sign](value, part())
    return value
  }

  const sum = () => chain(product, /[+-]/y, sums)
  const product = () => chain(primary, /[*/]/y, products)

  function comparison() {
    const left = sum()
    const holds = comparisons[need(/[<>=!]=|[<>]/y)]
    const right = sum()
    return typeof left === typeof right ? holds(left, right) : holds(Number(left), Number(right))
  }

  function condition() {
    const first = comparison()
    const link = take(/&&|\|\|/y)
    if (!link)
      return first
    const second = comparison()
    return link === '&&' ? first && second : first || second
  }

  /** Returns the value of the first CASE branch whose condition is true. */
  function choice() {
    const holding: FormulaValue[] = []
    do {
      const holds = condition()
      need(/,/y)
      const value = sum()
      if (holds)
        holding.push(value)
    } while (take(/;/y))
    return holding.length ? holding[0] : Number.NaN
  }

  /** Rounds to a number of decimals. Uses floating-point arithmetic, so ROUNDUP(0.07, 2) returns 0.08. */
  function rounded(round: (value: number) => number) {
    const value = Number(sum())
    need(/,/y)
    const power = 10 ** Math.trunc(Number(sum()))
    return round(value * power) / power
  }

  function closed<T>(value: T) {
    need(/\)/y)
    return value
  }

  function primary(): FormulaValue {
    if (take(/\(/y))
      return closed(sum())
    if (take(/CASE\(|case\(/y))
      return closed(choice())
    if (take(/TRUNC\(|trunc\(/y))
      return closed(wholes.trunc(Number(sum())))
    if (take(/ROUNDUP\(|roundup\(/y))
      return closed(rounded(Math.ceil))
    if (take(/ROUNDDOWN\(|rounddown\(/y))
      return closed(rounded(Math.floor))
    const whole = take(/ceiling|CEILING|floor|FLOOR|round|ROUND/y)
    if (whole)
      return wholes[whole.toLowerCase()](Number(primary()))
    const number = take(/[+-]?\d+(?:\.\d+)?/y)
    if (number)
      return Number(number)
    return take(/"([\w\u0400-\u04FF\u0E00-\u0E7F\u4E00-\u9FA5.:@\s-]*)"/y)
      ?? take(/'([\w\u0400-\u04FF\u0E00-\u0E7F\u4E00-\u9FA5.:@\s-]*)'/y)
      ?? need(/\$\{[\w\u0400-\u04FF\u0E00-\u0E7F\u4E00-\u9FA5 -]+(?:\.[\w\u0400-\u04FF\u0E00-\u0E7F\u4E00-\u9FA5 -]+)*\}/y)
  }

  const value = sum()
  return at === text.length ? value : fail()
}

/**
 * Returns the value of a formula in an array, or false if the formula is invalid. The value is NaN if it is too large
 * or if no CASE branch applies.
 */
export function evaluateFormula(text: string): false | [FormulaValue] {
  try {
    const value = compute(text.trim())
    return [value === -Infinity || Number(value) > largest ? Number.NaN : value]
  }
  catch {
    return false
  }
}
