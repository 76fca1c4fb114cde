import { expect, it } from 'vitest'
import { add, divide, divideGongshi, multiply, subtract, sumOf, wholePercent } from './decimal'

it.each([
  ['sums without binary noise', add(0.1, 0.2), 0.3],
  ['sums long amounts', add('123456789.12', 0.01), 123456789.13],
  ['counts an empty operand as 0', subtract('', 5), -5],
  ['gives 0 for two empty operands', add(null, undefined), 0],
  ['reads "0" and units as numbers', subtract('12.5kg', '0'), 12.5],
  ['multiplies exactly', multiply(1.005, '1000'), 1005],
  ['takes an unreadable factor for 0', multiply(3, 'abc'), 0],
  ['reads exponents', multiply(1e-7, 3), 3e-7],
  ['rounds quotients to 8 significant digits', divide(2, 3), 0.66666667],
  ['leaves short quotients alone', divide(1, 4), 0.25],
  ['does not divide by "0"', divide(5, '0'), 0],
  ['does not divide by nothing', divide(5, undefined), 0],
  ['sums records without binary noise, also over texts and gaps', sumOf([{ money: 0.1 }, { money: '0.2' }, {}], 'money'), 0.3],
  ['divides by 0 in formulas', divideGongshi(5, 0), Infinity],
])('%s', (_, result, expected) => {
  expect(result).toBe(expected)
})

it.each([
  [0, 10, 0],
  [5, 0, 0],
  [undefined, 3, 0],
  [1, 3, 33],
  [57, 100, 57],
  ['7.5', '10', 75],
  [5, 4, 125],
])('%s of %s are %s percent', (done, total, percent) => {
  expect(wholePercent(done, total)).toBe(percent)
})
