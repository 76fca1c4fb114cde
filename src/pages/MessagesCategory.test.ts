import { expect, it } from 'vitest'
import type { MessageCategory } from '@/types/message'
import { inSavedOrder } from './MessagesCategory.order'

const categories = [1, 2, 3].map(big_type => ({ big_type }) as MessageCategory)
const saved = (places: object[]) => [{ json_data: JSON.stringify(JSON.stringify(places)) }]

it.each([
  ['the saved one, then the rest', saved([{ big_type: 3, order_number: 2 }, { big_type: 1, order_number: 1 }]), [1, 3, 2]],
  ['the given one where a place is 0 or nobody\'s', saved([{ big_type: 3, order_number: 0 }, { big_type: '', order_number: 1 }]), [1, 2, 3]],
  ['the given one without a saved one', [], [1, 2, 3]],
  ['the given one when it is unreadable', [{ json_data: '{' }], [1, 2, 3]],
])('orders message categories: %s', (_, order, expected) => {
  expect(inSavedOrder(categories, order).map(({ big_type }) => big_type)).toEqual(expected)
})
