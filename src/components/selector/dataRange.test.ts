import { expect, it } from 'vitest'
import { write } from '@/host/storage'
import { getStoredGoodsSource, useDataRange } from './dataRange'

it('stores the selected goods source in its own format, only restores it from this format, and does not overwrite unrelated data under the same key', () => {
  write('a', { dataRange: 2 })
  write('b', 3)
  expect([getStoredGoodsSource('a'), getStoredGoodsSource('a', true), getStoredGoodsSource('b'), getStoredGoodsSource('b', true)])
    .toEqual(['', 2, 3, ''])
  write('user', { id: 1 })
  const { selectRange, restoreRange, range } = useDataRange(true)
  restoreRange('user')
  selectRange(1)
  expect([range.value, getStoredGoodsSource('user', true)]).toEqual([1, ''])
  restoreRange('b')
  selectRange(1)
  expect([getStoredGoodsSource('b'), getStoredGoodsSource('b', true)]).toEqual(['', 1])
})
