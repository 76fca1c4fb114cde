import { describe, expect, it } from 'vitest'
import { amountInputBoxListener, cleanSignedAmount, cutOutNum, numberFormat, numberFormatCommission, numberFormatInt, parseFloatBySystem } from './number'

describe('parseFloatBySystem', () => {
  it.each([
    [12.999, 2, 12.99],
    [12.999, 0, 12],
    [-1.239, 2, -1.23],
    [0.1 + 0.2, 2, 0.3],
    [2.5, 2, 2.5],
    ['12.345abc', 2, 12.34],
    ['', 2, 0],
    [undefined, 2, 0],
    ['abc', 2, Number.NaN],
    ['1.5e-7', 2, 0],
    [1.5e-7, 8, '0.00000015'],
    ['1.25e3', 2, 1250],
    [1e21, 2, '1000000000000000000000'],
  ])('cuts %j to %i decimal places', (value, digits, expected) => {
    expect(parseFloatBySystem(value, digits)).toBe(expected)
  })
})

it.each([
  ['numberFormat(123456, 2)', numberFormat(123456, 2), '12.35万'],
  ['numberFormat(9999)', numberFormat(9999), '9999'],
  ['numberFormat(null)', numberFormat(null), 0],
  ['numberFormat("1e16")', numberFormat('1e16'), '10000万亿'],
  ['numberFormatInt(20000)', numberFormatInt(20000), '2万'],
  ['numberFormatInt("12345")', numberFormatInt('12345'), '1.23万'],
  ['numberFormatInt(300000000)', numberFormatInt(300000000), '3亿'],
  ['numberFormatInt(7.5)', numberFormatInt(7.5), '7.5'],
  ['cutOutNum(15999)', cutOutNum(15999), '1.59万'],
  ['cutOutNum("12.999")', cutOutNum('12.999'), '12.99'],
  ['numberFormatCommission(88.9)', numberFormatCommission(88.9), '88元'],
  ['numberFormatCommission(0.5)', numberFormatCommission(0.5), '0元'],
  ['numberFormatCommission("无")', numberFormatCommission('无'), '0元'],
])('%s returns %s', (_, text, expected) => {
  expect(text).toBe(expected)
})

describe('typing an amount', () => {
  it.each([
    ['.5', '0.5'],
    ['1.2.3', '1.23'],
    ['12.345', '12.34'],
    ['12.', '12.'],
    ['007', 7],
    ['012.05', '12.05'],
    ['999999999', 99999999],
    ['abc', ''],
    ['-.', '0.'],
    ['1。5', '1.5'],
    ['１２３．５', '123.5'],
    ['￥１，２００ ', 1200],
    ['1,200.50', '1200.50'],
    ['12,50', '12.50'],
    ['0,015', '0.01'],
  ])('changes %j to %j', (typed, expected) => {
    expect(amountInputBoxListener(typed)).toBe(expected)
  })

  it.each([['-5', '-5'], ['-.5', '-0.5'], ['-12.345', '-12.34'], ['-', '-'], ['5-', '5'], ['－5', '-5'], [' −5', '-5'], ['-999999999', '-99999999']])('changes %j to %j if negative numbers are allowed', (typed, expected) => {
    expect(cleanSignedAmount(typed)).toBe(expected)
  })

  it('applies a custom maximum and number of decimal places', () => {
    expect(amountInputBoxListener('9.55', undefined, 1)).toBe('9.5')
    expect(amountInputBoxListener('9.55', 99999, 0)).toBe(9)
    expect(amountInputBoxListener('99999', 99999, 0)).toBe(99999)
    expect(amountInputBoxListener('100000', 99999, 0)).toBe(99999)
  })
})
