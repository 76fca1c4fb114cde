import { expect, it } from 'vitest'
import { shown } from '@/components/record/priced'
import { chargesOf } from './charges'

const lines = (...amounts: (number | string)[]) => amounts.map(total_money => ({ number: 1, sale_price: total_money, total_money }))

it.each([
  ['parts less the discount', lines(10.5, '20'), [], 0.5, '30'],
  ['sums that floating numbers miss', lines(0.1, 0.2), lines(0.7), '', '1'],
  ['a discount above the sum', lines(5), [], 8, '-3'],
])('charges %s', (_, parts, services, discount, total) => {
  expect(shown(chargesOf(parts, services, discount).total)).toBe(total)
})
