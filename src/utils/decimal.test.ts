import { expect, it } from 'vitest'
import { add, divide, divideGongshi, getWholePercent, multiply, subtract, sumField } from './decimal'

it.each([
  ['adds decimals exactly', add(0.1, 0.2), 0.3],
  ['adds large amounts exactly', add('123456789.12', 0.01), 123456789.13],
  ['treats an empty value as 0', subtract('', 5), -5],
  ['returns 0 for two missing values', add(null, undefined), 0],
  ['ignores units after a number', subtract('12.5kg', '0'), 12.5],
  ['multiplies exactly', multiply(1.005, '1000'), 1005],
  ['treats an invalid factor as 0', multiply(3, 'abc'), 0],
  ['accepts numbers with exponents', multiply(1e-7, 3), 3e-7],
  ['rounds quotients to 8 significant digits', divide(2, 3), 0.66666667],
  ['does not change short quotients', divide(1, 4), 0.25],
  ['returns 0 for a division by "0"', divide(5, '0'), 0],
  ['returns 0 for a missing divisor', divide(5, undefined), 0],
  ['adds the values of records exactly, including texts and missing values', sumField([{ money: 0.1 }, { money: '0.2' }, {}], 'money'), 0.3],
  ['returns Infinity for a division by 0 in formulas', divideGongshi(5, 0), Infinity],
])('%s', (_, result, expected) => {
  expect(result).toBe(expected)
})

it.each([
  ['is 0 if nothing is done', 0, 10, 0],
  ['is 0 if the total is 0', 5, 0, 0],
  ['is 0 if a value is missing', undefined, 3, 0],
  ['is rounded down', 1, 3, 33],
  ['is exact for 57 of 100, unlike with floating-point numbers', 57, 100, 57],
  ['accepts numbers as texts', '7.5', '10', 75],
  ['can exceed 100', 5, 4, 125],
])('a whole percentage %s', (_, done, total, percent) => {
  expect(getWholePercent(done, total)).toBe(percent)
})
