import { expect, it } from 'vitest'
import type { FunGroup } from './rightsText'
import { build, choose, flip, load } from './rightsText'

const row = (id: number, parent_id: number, ...scopes: number[]) => ({ id, parent_id, name: `${id}`, fun_data_permission: scopes.map(data_permission => ({ data_permission })) })
/** The widest scope does not stand last everywhere, and 111 lies too deep to be granted. */
const catalogue = [row(1, 0), row(11, 1, 1, 2, 3), row(12, 1), row(13, 1, 3, 1), row(2, 0), row(21, 2, 1, 2), row(111, 11), row(3, 0)]

const on = (...ids: number[]) => (groups: FunGroup[]) => ids.reduce(flip, groups)

it.each([
  ['nothing at all', '', (groups: FunGroup[]) => groups, ''],
  ['an unchanged text', '1,11|3,12', (groups: FunGroup[]) => groups, '1,11|3,12'],
  ['a group complete', '1,11|3,12', on(13), '1,11|3,12,13|3'],
  ['a group incomplete', '1,11|3,12', on(13, 12), '11|3,13|3'],
  ['the same text opened again', '11|3,13|3', (groups: FunGroup[]) => groups, '1,11|3,13|3'],
  ['a narrower scope', '1,11|3,12', (groups: FunGroup[]) => choose(groups, 11, 1), '1,11|1,12'],
  ['a scope lost by switching off', '11|1', on(11, 11), '11|3'],
  ['a scope that the function does not offer any more', '12|2', on(12, 12), '12|2'],
  ['entries that name no function, or no scope', '9,1,111,21|x', (groups: FunGroup[]) => groups, '2,21'],
])('writes %s', (_, text, edit, written) => {
  expect(build(edit(load(catalogue, text)))).toBe(written)
})

it('offers scopes for what is switched on, and for what came with one', () => {
  const offered = (groups: FunGroup[]) => groups[0].children.map(({ radioGroup }) => radioGroup.map(({ name }) => name).join())
  const groups = load(catalogue, '11|2,13')
  expect(offered(groups)).toEqual(['个人,团队,全部', '', ''])
  expect(offered(on(13, 13, 11)(groups))).toEqual(['', '', '全部,个人'])
})

it('ticks everything of a founder, whatever the text says', () => {
  expect(build(load(catalogue, '11|1', true))).toBe('1,11|3,12,13|3,2,21|2')
})
