import { add, divide, multiply, subtract } from '@/utils/decimal'

/** Quoted texts and references such as "${goods.name}" are strings. */
export type FormulaValue = number | string

type Operation = (a: FormulaValue, b: FormulaValue) => number

const maxResult = 999999999

/** Checks and converts an operand. An empty text counts as 0, any other text has to be a number. */
function toOperand(value: FormulaValue) {
  if (typeof value === 'number' || value === '')
    return value
  if (!value.trim() || Number.isNaN(Number(value)))
    throw new Error(`Not a number: ${value}`)
  return Number(value)
}

/**
 * Wraps an operation so that it returns Infinity if an operand is infinite. The decimal functions would treat that
 * operand as 0.
 */
function keepInfinity(operation: Operation): Operation {
  return (a, b) =>
    [a, b].some(value => Math.abs(Number(value)) === Infinity) ? Infinity : operation(a, b)
}

const sums: Record<string, Operation> = {
  '+': keepInfinity((a, b) => add(toOperand(a), toOperand(b))),
  '-': keepInfinity((a, b) => subtract(toOperand(a), toOperand(b))),
}

const products: Record<string, Operation> = {
  '*': keepInfinity((a, b) => multiply(toOperand(a), toOperand(b))),
  // A divisor may also be a text that only starts with a number, such as '4abc'.
  '/': keepInfinity((a, b) => divide(toOperand(a), b)),
}

const comparisons: Record<string, (a: FormulaValue, b: FormulaValue) => boolean> = {
  '>=': (a, b) => a >= b,
  '<=': (a, b) => a <= b,
  '==': (a, b) => a === b,
  '!=': (a, b) => a !== b,
  '>': (a, b) => a > b,
  '<': (a, b) => a < b,
}

const roundings: Record<string, (value: number) => number> = { ceiling: Math.ceil, floor: Math.floor, round: Math.round, trunc: Math.trunc }

/**
 * Parses and evaluates a formula in one pass:
 *
 *     sum        product { (+|-) product }
 *     product    operand { (*|/) operand }
 *     operand    ( sum ) | CASE( condition, sum { ; condition, sum } ) | TRUNC( sum )
 *                | ROUNDUP( sum, sum ) | ROUNDDOWN( sum, sum ) | (ceiling|floor|round) operand
 *                | number | "text" | 'text' | ${name.name}
 *     condition  comparison [ (&& or ||) comparison ]
 *
 * Keywords are either all uppercase or all lowercase. All CASE branches are evaluated, so an error in any of them makes
 * the formula invalid.
 */
function compute(text: string): FormulaValue {
  let position = 0

  /**
   * Consumes the text that matches the pattern at the current position, and the spaces after it. Returns the text, or
   * only the first group if the pattern has one. Returns undefined if there is no match.
   */
  function match(pattern: RegExp) {
    pattern.lastIndex = position
    const [all, token = all] = pattern.exec(text) ?? []
    if (all === undefined)
      return
    position += all.length
    while (/\s/.test(text.charAt(position)))
      position++
    return token
  }

  /** Like `match`, but throws if there is no match. */
  function expect(pattern: RegExp) {
    return match(pattern) ?? fail()
  }

  function fail(): never {
    throw new Error(`Unexpected at ${position}: ${text}`)
  }

  /** Evaluates operators of the same precedence from left to right. */
  function evaluateChain(part: () => FormulaValue, operator: RegExp, operations: Record<string, Operation>) {
    let value = part()
    for (let sign = match(operator); sign; sign = match(operator))
      value = operations[sign](value, part())
    return value
  }

  const sum = () => evaluateChain(product, /[+-]/y, sums)
  const product = () => evaluateChain(operandValue, /[*/]/y, products)

  function comparison() {
    const left = sum()
    const compare = comparisons[expect(/[<>=!]=|[<>]/y)]
    const right = sum()
    return typeof left === typeof right ? compare(left, right) : compare(Number(left), Number(right))
  }

  function condition() {
    const first = comparison()
    const operator = match(/&&|\|\|/y)
    if (!operator)
      return first
    const second = comparison()
    return operator === '&&' ? first && second : first || second
  }

  /**
   * Returns the value of the first CASE branch whose condition is true. Without such a branch, returns NaN, which `+`,
   * `-`, `*` and `/` treat as 0.
   */
  function caseValue() {
    const matching: FormulaValue[] = []
    do {
      const isTrue = condition()
      expect(/,/y)
      const value = sum()
      if (isTrue)
        matching.push(value)
    } while (match(/;/y))
    return matching.length ? matching[0] : Number.NaN
  }

  /** Rounds to a number of decimals. Uses floating-point arithmetic, so ROUNDUP(0.07, 2) returns 0.08. */
  function roundToDecimals(round: (value: number) => number) {
    const value = Number(sum())
    expect(/,/y)
    const power = 10 ** Math.trunc(Number(sum()))
    return round(value * power) / power
  }

  /**
   * Consumes the ")" after a value and returns the value. The value itself is consumed first, because JavaScript
   * evaluates arguments before the call.
   */
  function closeParenthesis<T>(value: T) {
    expect(/\)/y)
    return value
  }

  function operandValue(): FormulaValue {
    if (match(/\(/y))
      return closeParenthesis(sum())
    if (match(/CASE\(|case\(/y))
      return closeParenthesis(caseValue())
    if (match(/TRUNC\(|trunc\(/y))
      return closeParenthesis(roundings.trunc(Number(sum())))
    if (match(/ROUNDUP\(|roundup\(/y))
      return closeParenthesis(roundToDecimals(Math.ceil))
    if (match(/ROUNDDOWN\(|rounddown\(/y))
      return closeParenthesis(roundToDecimals(Math.floor))
    const rounding = match(/ceiling|CEILING|floor|FLOOR|round|ROUND/y)
    if (rounding)
      return roundings[rounding.toLowerCase()](Number(operandValue()))
    const number = match(/[+-]?\d+(?:\.\d+)?/y)
    if (number)
      return Number(number)
    return match(/"([\w\u0400-\u04FF\u0E00-\u0E7F\u4E00-\u9FA5.:@\s-]*)"/y)
      ?? match(/'([\w\u0400-\u04FF\u0E00-\u0E7F\u4E00-\u9FA5.:@\s-]*)'/y)
      ?? expect(/\$\{[\w\u0400-\u04FF\u0E00-\u0E7F\u4E00-\u9FA5 -]+(?:\.[\w\u0400-\u04FF\u0E00-\u0E7F\u4E00-\u9FA5 -]+)*\}/y)
  }

  const value = sum()
  return position === text.length ? value : fail()
}

/**
 * Returns the value of a formula in an array, or false if the formula is invalid. The value is NaN if it is too large,
 * or if the formula is a CASE without a true condition.
 */
export function evaluateFormula(text: string): false | [FormulaValue] {
  try {
    const value = compute(text.trim())
    return [value === -Infinity || Number(value) > maxResult ? Number.NaN : value]
  }
  catch {
    return false
  }
}
