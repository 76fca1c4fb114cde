import { expect, it } from 'vitest'
import { isEnabled, isLive, isOffered, namesOf } from './options'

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

it('names the chosen options in the order of the choice, retired ones too', () => {
  const options = [{ id: 1, name: 'A' }, { id: 2, name: 'B', del: 1 }, { id: 'x', name: 'C' }]
  const names = { value: 'id', label: 'name' }
  expect(namesOf(options, [2, 1], names)).toBe('B,A')
  expect(namesOf(options, ['1'], names)).toBe('A')
  expect(namesOf(options, ['x', 9], names)).toBe('')
})
