import { expect, it } from 'vitest'
import { isEnabled, isLive, isOffered, withChosen } from './options'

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

it.each(cases)('%j: live %s, enabled %s, offered as a chip %s', (option, live, enabled, offered) => {
  expect([isLive(option), isEnabled(option), isOffered(option)]).toEqual([live, enabled, offered])
})

const options = [{ id: 1, name: 'A' }, { id: 2, name: 'B', del: 1 }, { id: 'x', name: 'C' }]
const known = [{ id: 7, name: 'as stored' }, { id: 1, name: 'A as stored' }]

it.each([
  ['what is offered, where nothing is chosen', options, ['', null, 0], 'A,C'],
  ['what is chosen but retired, under its name', options, ['2', 'x'], 'B,A,C'],
  ['what only the record knows, and the rest as the record has it', options, [7, 1], 'as stored,A as stored,C'],
  ['what nobody knows any more, so that it can be taken out', options, [9], '已失效,A,C'],
  ['the names that are known while the options are on their way', undefined, [7, 9], 'as stored'],
])('shows %s', (_, options, chosen, shown) => {
  expect(withChosen(options, { chosen, known, names: { value: 'id', label: 'name' }, isOffered }).map(({ name }) => name).join()).toBe(shown)
})
