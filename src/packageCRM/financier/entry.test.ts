import { expect, it } from 'vitest'
import { checkEntry, checkInputText } from './entry'

it.each([
  ['12.123456789', '12.12345678'],
  ['.5', '0.5'],
  ['1,234.50', '1234.50'],
  ['100000000', '100000000'],
  ['12.', '12.'],
  ['7a', '7'],
  ['abc', ''],
])('cleans the entered amount "%s" to "%s"', (text, cleaned) => {
  expect(checkInputText(text)).toBe(cleaned)
})

it.each([
  ['', '请填写金额'],
  ['0', '金额必须大于0'],
  ['99999999.01', '金额最大不超过99999999'],
])('rejects the amount "%s": %s', (money, msg) => {
  expect(checkEntry({ money })?.msg).toBe(msg)
})

it.each(['0.00000001', '99999999'])('accepts the amount "%s"', (money) => {
  expect(checkEntry({ money })).toBeUndefined()
})
