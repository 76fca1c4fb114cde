import { expect, it } from 'vitest'
import { evaluateFormula } from './formula'

it.each<[formula: string, value: number | string | false]>([
  ['', false],
  ['   ', false],
  [' 5 ', 5],
  ['2 * (3 + 4)', 14],
  ['7 - 2 - 1', 4],
  ['8 / 2 / 2', 2],
  ['10 / 0', 0],
  ['0.1 + 0.2', 0.3],
  ['1 / 8', 0.125],
  ['1000000000', Number.NaN],
  ['999999999', 999999999],
  ['-1000000000', -1000000000],
  ['CASE(1 > 2, 10; 3 > 2, 20)', 20],
  ['CASE(1 > 2, 10)', Number.NaN],
  ['CASE(1 > 2, 5) + 3', 3],
  ['CASE(1 > 2, 5) * 3', 0],
  ['CASE(1 > 2 || 3 > 2, 5)', 5],
  ['CASE(1 > 0 && 2 > 1 && 3 > 2, 5)', false],
  ['CASE(1 > 0, 1 ; 2 > 0, 2 ; 3 > 0, 3)', 1],
  ['CASE(\'A\' == \'A\', 1)', 1],
  ['CASE(5 == \'5\', 1)', 1],
  ['CASE(\'abc\' > 1, 1; 1 > 0, 2)', 2],
  ['CASE(\'b\' > \'abc\' && 0 != 0.1, 1)', 1],
  ['CASE(1 > 2, 5) != 1', false],
  ['case(1 > 0, \'a\' + 1; 1 > 0, 2)', false],
  ['case((1 > 0), 1)', false],
  ['1 > 0', false],
  ['Case(1 > 0, 1)', false],
  ['CASE (1 > 0, 1)', false],
  ['round(2.5)', 3],
  ['ROUND (2.5)', 3],
  ['ROUND(-2.5)', -2],
  ['TRUNC(-1.7)', -1],
  ['trunc (1)', false],
  ['ROUNDUP(1.21, 1)', 1.3],
  // Unlike in Excel, ROUNDUP returns the next higher number, and ROUNDDOWN the next lower one.
  ['ROUNDUP(-1.25, 1)', -1.2],
  ['ROUNDDOWN(-1.25, 1)', -1.3],
  ['ROUNDUP(0.07, 2)', 0.08],
  ['ROUNDDOWN(0.29, 2)', 0.28],
  ['ROUNDUP(1234, -2)', 1300],
  ['roundup(1.2)', false],
  ['ceiling 1.2', 2],
  ['ceiling1.2', 2],
  ['floor 2.7 * 2', 4],
  ['floor -1.5', -2],
  ['FLOOR(1.9)', 1],
  ['-2 * 3', -6],
  ['2*-3', -6],
  ['1 - -2', 3],
  ['1-2', -1],
  ['+5', 5],
  ['-(2)', false],
  ['- 2', false],
  ['--2', false],
  ['.5', false],
  ['1.', false],
  ['1e3', false],
  ['1 2', false],
  ['1 +', false],
  ['\'abc\'', 'abc'],
  ['""', ''],
  ['"abc\'', false],
  ['\'12\' * 2', 24],
  ['10 / \'4abc\'', 2.5],
  ['${a.b c}', '${a.b c}'],
  ['${a..b}', false],
  ['${a} + 1', false],
  ['CASE(1 > 0，1)', false],
  ['alert(1)', false],
  [`${'9'.repeat(400)} + 1`, Number.NaN],
])('evaluates "%s" to %s', (formula, value) => {
  expect(evaluateFormula(formula)).toEqual(value === false ? false : [value])
})

it('returns false for a missing formula', () => {
  expect(evaluateFormula(undefined as never)).toBe(false)
})

it('never throws, even for invalid or deeply nested formulas', () => {
  for (const part of ['(', '-', 'round', 'CASE(', '${', '\'', '1+', '1 ', '(1+'])
    expect(evaluateFormula(part.repeat(50_000))).toBe(false)
  expect(evaluateFormula(`${'('.repeat(200)}1${')'.repeat(200)}`)).toEqual([1])

  const parts = ['1', '2.5', '0', '-', '+', '*', '/', '(', ')', ' ', ',', ';', '.', 'CASE(', 'round', 'ROUNDUP(', 'TRUNC(', '>', '==', '&&', '||', '\'a\'', '"', '${a}', '，']
  let seed = 1
  const random = () => (seed = seed * 16807 % 2147483647) / 2147483647
  const texts = Array.from({ length: 20_000 }, () =>
    Array.from({ length: 1 + random() * 12 }, () => parts[Math.floor(random() * parts.length)]).join(''))
  expect(texts.filter((text) => {
    const result = evaluateFormula(text)
    return result && (result.length !== 1 || !['number', 'string'].includes(typeof result[0]))
  })).toEqual([])
})
