import { expect, it } from 'vitest'
import { getShownOptions, isEnabled, isNotRemoved, isOffered } from './options'

const cases = [
  [{}, true, true, true],
  [{ del: false }, true, true, true],
  [{ del: true }, false, true, false],
  [{ del: 1 }, false, true, false],
  [{ del: 2 }, true, true, true],
  [{ is_enable: 0 }, true, false, false],
  [{ is_enable: 2 }, true, false, false],
  [{ is_enable: 1 }, true, true, true],
  [{ is_enable: true, del: true }, false, true, true],
] as const

it.each(cases)('%j: not removed %s, enabled %s, offered %s', (option, notRemoved, enabled, offered) => {
  expect([isNotRemoved(option), isEnabled(option), isOffered(option)]).toEqual([notRemoved, enabled, offered])
})

const options = [{ id: 1, name: 'A' }, { id: 2, name: 'B', del: 1 }, { id: 'x', name: 'C' }]
const storedOptions = [{ id: 7, name: 'as stored' }, { id: 1, name: 'A as stored' }]

it.each([
  ['only offered options if nothing is selected', options, ['', null, 0], 'A,C'],
  ['a removed option while it is selected', options, ['2', 'x'], 'B,A,C'],
  ['selected options with their stored labels, even if they are no longer options', options, [7, 1], 'as stored,A as stored,C'],
  ['a selected option that no longer exists, so that the user can remove it', options, [9], '已失效,A,C'],
  ['only selected options with a known label while the options are loading', undefined, [7, 9], 'as stored'],
])('shows %s', (_, options, selectedKeys, labels) => {
  const shownOptions = getShownOptions(options, { selectedKeys, storedOptions, names: { value: 'id', label: 'name' }, isOffered })
  expect(shownOptions.map(({ name }) => name).join()).toBe(labels)
})
