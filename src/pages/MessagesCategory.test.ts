import { expect, it } from 'vitest'
import type { MessageCategory } from '@/types/message'
import { sortBySavedOrder } from './MessagesCategory.order'

const categories = [1, 2, 3].map(big_type => ({ big_type }) as MessageCategory)
const saved = (positions: object[]) => [{ json_data: JSON.stringify(JSON.stringify(positions)) }]

it.each([
  ['saved positions first, then the rest', saved([{ big_type: 3, order_number: 2 }, { big_type: 1, order_number: 1 }]), [1, 3, 2]],
  ['unchanged if positions are 0 or belong to no category', saved([{ big_type: 3, order_number: 0 }, { big_type: '', order_number: 1 }]), [1, 2, 3]],
  ['unchanged without saved positions', [], [1, 2, 3]],
  ['unchanged if the saved positions are invalid', [{ json_data: '{' }], [1, 2, 3]],
])('sorts message categories: %s', (_, order, expected) => {
  expect(sortBySavedOrder(categories, order).map(({ big_type }) => big_type)).toEqual(expected)
})
