import { expect, it } from 'vitest'
import { getNearGroups } from './nearGroups'
import { regroup } from './useRowGroups'

it('reuses the groups whose rows have not changed', () => {
  const rows = Array.from({ length: 12 }, (_, id) => ({ id }))
  const groups = regroup(rows, [])
  expect(groups.map(({ length }) => length)).toEqual([5, 5, 2])

  const longer = regroup([...rows, { id: 12 }, { id: 13 }], groups)
  expect([longer[0] === groups[0], longer[1] === groups[1], longer[2].length]).toEqual([true, true, 4])

  const newRow = { id: 99 }
  const changed = regroup([newRow, ...rows.slice(1, 6), ...rows.slice(7)], groups)
  expect(changed.flat()).toEqual([newRow, ...rows.slice(1, 6), ...rows.slice(7)])
  expect(regroup(rows.slice(0, 11), groups)[0]).toBe(groups[0])
})

it.each<[string, number[], number[]]>([
  ['the visible group and the ones next to it', [3], [2, 3, 4]],
  ['more groups if they are small', [6], [5, 6, 7, 8, 9]],
  ['no groups between two visible ones, as during a jump', [0, 9], [0, 1, 6, 7, 8, 9]],
])('renders %s', (_, visible, near) => {
  const heights = new Map([900, 900, 900, 900, 900, 900, 300, 300, 300, 300].map((height, index) => [index, height]))
  expect([...getNearGroups(visible, heights, 900)].sort()).toEqual(near)
})
