import { expect, it } from 'vitest'
import { formatAmount } from '@/components/record/pricedLine'
import { calculateCharges } from './charges'

const lines = (...amounts: (number | string)[]) => amounts.map(total_money => ({ number: 1, sale_price: total_money, total_money }))

it.each([
  ['the parts minus the discount', lines(10.5, '20'), [], 0.5, '30'],
  ['decimals without rounding errors', lines(0.1, 0.2), lines(0.7), '', '1'],
  ['a negative amount if the discount is higher than the costs', lines(5), [], 8, '-3'],
])('calculates the total: %s', (_, parts, services, discount, total) => {
  expect(formatAmount(calculateCharges(parts, services, discount).total)).toBe(total)
})
