import { expect, it } from 'vitest'
import { shallowReactive } from 'vue'
import { useRowGroups } from './useRowGroups'

it('leaves the groups alone whose rows stay', () => {
  const rows = shallowReactive(Array.from({ length: 12 }, (_, id) => ({ id })))
  const groups = useRowGroups(() => rows)
  const [first, second, third] = groups.value
  expect([first, second, third].map(({ length }) => length)).toEqual([5, 5, 2])

  rows.push({ id: 12 }, { id: 13 })
  expect(groups.value[0]).toBe(first)
  expect(groups.value[1]).toBe(second)
  expect(groups.value.flat()).toEqual([...rows])

  rows.splice(6, 1)
  expect(groups.value[0]).toBe(first)
  rows[0] = { id: 99 }
  expect(groups.value.flat()).toEqual([...rows])
})
