import type { PermissionEntry } from '@/types/user'
import { arrayToTree } from '@/utils/util'

/**
 * Converts the permissions of a user from text to switches and back. The text contains the IDs of the ticked groups and
 * permissions, in the order of the backend's list. For example, "1,11|3,12" is group 1 with permission 11, which has
 * scope 3, and permission 12.
 */

interface PermissionSwitch extends PermissionEntry {
  checked: boolean
  /** Scopes that the user can select. Empty if the permission isn't ticked, or if it was stored without a scope. */
  scopeOptions: { key: number, name: string }[]
  /** Selected scope, or 0 if there is none. */
  scope: number
}

export interface PermissionGroup extends Pick<PermissionEntry, 'id' | 'name'> {
  checked: boolean
  children: PermissionSwitch[]
}

/** Scopes of a permission: the user's own records, those of the team, or all. Each includes the ones before it. */
const scopeNames: Record<number, string> = { 1: '个人', 2: '团队', 3: '全部' }

const getScopes = ({ fun_data_permission }: PermissionEntry) => (fun_data_permission ?? []).map(({ data_permission }) => data_permission)
const getScopeOptions = (permission: PermissionEntry) => getScopes(permission).map(key => ({ key, name: scopeNames[key] }))
const getWidestScope = (permission: PermissionEntry) => Math.max(0, ...getScopes(permission))

/** Returns the scope of each ID in the text, or 0 for IDs without one. */
function parseText(text: string) {
  const entries = text.split(',').filter(Boolean).map(entry => entry.split('|').map(Number))
  return new Map(entries.map(([id, scope]) => [id, scope || 0]))
}

/**
 * Creates the groups of switches from the backend's list of permissions. A group is ticked if at least one of its
 * permissions is. Founders have all permissions.
 */
export function createGroups(permissionList: PermissionEntry[], text = '', isFounder = false): PermissionGroup[] {
  const scopesById = parseText(text)
  return arrayToTree(permissionList.map(row => ({ ...row }))).map(({ id, name, children = [] }) => {
    const permissions = children.map((permission): PermissionSwitch => {
      const scope = isFounder ? getWidestScope(permission) : scopesById.get(permission.id)
      return { ...permission, checked: scope !== undefined, scopeOptions: scope ? getScopeOptions(permission) : [], scope: scope ?? 0 }
    })
    return { id, name, checked: permissions.some(({ checked }) => checked), children: permissions }
  })
}

function updatePermission(groups: PermissionGroup[], id: number, update: (permission: PermissionSwitch) => PermissionSwitch) {
  return groups.map(group => group.children.some(permission => permission.id === id)
    ? { ...group, children: group.children.map(permission => permission.id === id ? update(permission) : permission) }
    : group)
}

/**
 * Ticks a permission with its widest scope, or unticks it. Afterwards, its group is only ticked if all permissions of
 * the group are.
 */
export function togglePermission(groups: PermissionGroup[], id: number): PermissionGroup[] {
  const newGroups = updatePermission(groups, id, permission => permission.checked
    ? { ...permission, checked: false, scopeOptions: [] }
    : { ...permission, checked: true, scopeOptions: getScopeOptions(permission), scope: getWidestScope(permission) || permission.scope })
  return newGroups.map((group, index) =>
    group === groups[index] ? group : { ...group, checked: group.children.every(({ checked }) => checked) })
}

export function setScope(groups: PermissionGroup[], id: number, scope: number) {
  return updatePermission(groups, id, permission => ({ ...permission, scope }))
}

export function toText(groups: PermissionGroup[]) {
  return groups.flatMap(({ id, checked, children }) => [
    ...(checked ? [id] : []),
    ...children.filter(permission => permission.checked).map(({ id, scope }) => scope ? `${id}|${scope}` : id),
  ]).join(',')
}
