import { expect, it } from 'vitest'
import type { PermissionGroup } from './permissionText'
import { createGroups, setScope, togglePermission, toText } from './permissionText'

function createPermission(id: number, parent_id: number, ...scopes: number[]) {
  return { id, parent_id, name: `${id}`, fun_data_permission: scopes.map(data_permission => ({ data_permission })) }
}
/**
 * The widest scope of permission 13 isn't the last one. Permission 111 is on the third level, where permissions can't
 * be ticked.
 */
const permissionList = [
  createPermission(1, 0),
  createPermission(11, 1, 1, 2, 3),
  createPermission(12, 1),
  createPermission(13, 1, 3, 1),
  createPermission(2, 0),
  createPermission(21, 2, 1, 2),
  createPermission(111, 11),
  createPermission(3, 0),
]

const toggle = (...ids: number[]) => (groups: PermissionGroup[]) => ids.reduce(togglePermission, groups)

it.each([
  ['an empty text if nothing is ticked', '', (groups: PermissionGroup[]) => groups, ''],
  ['the same text if nothing was changed', '1,11|3,12', (groups: PermissionGroup[]) => groups, '1,11|3,12'],
  ['a group if all its permissions were ticked', '1,11|3,12', toggle(13), '1,11|3,12,13|3'],
  ['no group if one of its permissions was unticked', '1,11|3,12', toggle(13, 12), '11|3,13|3'],
  ['the group of a ticked permission, even if the loaded text lacks it', '11|3,13|3', (groups: PermissionGroup[]) => groups, '1,11|3,13|3'],
  ['a narrower scope that was selected', '1,11|3,12', (groups: PermissionGroup[]) => setScope(groups, 11, 1), '1,11|1,12'],
  ['the widest scope after a permission was unticked and ticked again', '11|1', toggle(11, 11), '11|3'],
  ['the stored scope if the permission no longer offers any', '12|2', toggle(12, 12), '12|2'],
  ['neither unknown permissions nor invalid scopes', '9,1,111,21|x', (groups: PermissionGroup[]) => groups, '2,21'],
])('writes %s', (_, text, edit, expectedText) => {
  expect(toText(edit(createGroups(permissionList, text)))).toBe(expectedText)
})

it('offers scopes for ticked permissions, except for those that were stored without a scope', () => {
  const getScopeNames = (groups: PermissionGroup[]) =>
    groups[0].children.map(({ scopeOptions }) => scopeOptions.map(({ name }) => name).join())
  const groups = createGroups(permissionList, '11|2,13')
  expect(getScopeNames(groups)).toEqual(['个人,团队,全部', '', ''])
  expect(getScopeNames(toggle(13, 13, 11)(groups))).toEqual(['', '', '全部,个人'])
})

it('ticks all permissions of founders, even if their text contains fewer', () => {
  expect(toText(createGroups(permissionList, '11|1', true))).toBe('1,11|3,12,13|3,2,21|2')
})
