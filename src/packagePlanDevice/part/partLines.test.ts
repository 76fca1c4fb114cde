import { expect, it } from 'vitest'
import type { GoodsRecord } from '@/types/device'
import { toPartLines, updateCount } from './partLines'

const record = {
  id: 9,
  stock_id: 311,
  number: 1.5,
  sale_price: 3.33333,
  total_money: 5,
  goods: { name: '主轴皮带', selling_money: 150 },
} as GoodsRecord

it('converts stored parts to lines of the form, with the price from the receipt', () => {
  expect(toPartLines([record]))
    .toMatchObject([{ id: 9, stock_id: 311, resultId: 311, count: 1.5, total_money: 5, goods: { selling_money: 3.33333 } }])
})

it.each([
  ['3', 3, 10],
  ['0.1', 0.1, 0.3333],
  ['', 0.01, 0.0333],
  ['0', 0.01, 0.0333],
  ['0.', 0.01, 0.0333],
])('converts the typed count "%s" to %d and updates the total price', (typed, count, total_money) => {
  expect(updateCount(toPartLines([record])[0], typed)).toMatchObject({ count_str: typed, count, total_money })
})
