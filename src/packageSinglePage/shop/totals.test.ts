import { expect, it } from 'vitest'
import { getCartTotals, getOrderTotals, getTrackingNumber, isSoldOut } from './totals'

const goods = (selling_money: number | string, express_money?: number | string) => ({ id: 1, name: '', selling_money, express_money })

it('calculates the totals of carts and orders without rounding errors', () => {
  expect(getCartTotals([{ ...goods(0.1), number: 2 }, { ...goods('0.2'), number: 1 }])).toEqual({ pieces: 3, money: 0.4 })
  expect(getOrderTotals([{ ...goods(10, 2), num: 3 }, { ...goods(5.5), num: 1 }])).toEqual({ pieces: 4, delivery: 6, total: 41.5 })
  expect(getOrderTotals([{ ...goods(0, '0.1'), num: 3 }])).toMatchObject({ delivery: 0.3, total: 0.3 })
})

it.each([[0.004, true], ['', true], [-1, true], [0.01, false], ['3', false]])('goods with a stock of %j are sold out: %j', (stock, soldOut) => {
  expect(isSoldOut(stock)).toBe(soldOut)
})

it.each([
  ['SF140', '13800005678', 'SF140:5678'],
  ['sf140', '13800005678', 'sf140'],
  ['YT140', '13800005678', 'YT140'],
  ['SF140', '', 'SF140'],
  ['SF140', '138****', 'SF140'],
])('tracks parcel %s to phone number %j as %s', (number, mobile, expected) => {
  expect(getTrackingNumber(number, mobile)).toBe(expected)
})
