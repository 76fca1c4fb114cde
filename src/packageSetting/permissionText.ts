import type { PermissionEntry } from '@/types/user'
import { arrayToTree } from '@/utils/util'

/**
 * Converts the permissions of a user from text to switches and back. The text contains the IDs of the ticked groups and
 * permissions, in the order of the backend's list. For example, "1,11|3,12" is group 1 with permission 11, which has
 * scope 3, and permission 12.
 */

interface FunNode extends PermissionEntry {
  checked: boolean
  /** Scopes that the user can select. Empty if the permission isn't ticked, or if it was stored without a scope. */
  radioGroup: { key: number, name: string }[]
  /** Selected scope, or 0 if there is none. */
  radioValue: number
}

export interface FunGroup extends Pick<PermissionEntry, 'id' | 'name'> {
  checked: boolean
  children: FunNode[]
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
export function createGroups(permissionList: PermissionEntry[], text = '', isFounder = false): FunGroup[] {
  const scopesById = parseText(text)
  return arrayToTree(permissionList.map(row => ({ ...row }))).map(({ id, name, children = [] }) => {
    const permissions = children.map((permission): FunNode => {
      const scope = isFounder ? getWidestScope(permission) : scopesById.get(permission.id)
      return { ...permission, checked: scope !== undefined, radioGroup: scope ? getScopeOptions(permission) : [], radioValue: scope ?? 0 }
    })
    return { id, name, checked: permissions.some(({ checked }) => checked), children: permissions }
  })
}

function updatePermission(groups: FunGroup[], id: number, update: (permission: FunNode) => FunNode) {
  return groups.map(group => group.children.some(permission => permission.id === id) ? { ...group, children: group.children.map(permission => permission.id === id ? update(permission) : permission) } : group)
}

/**
 * Ticks a permission with its widest scope, or unticks it. Its group is then only ticked if all permissions in it are.
 */
export function togglePermission(groups: FunGroup[], id: number): FunGroup[] {
  const newGroups = updatePermission(groups, id, permission => permission.checked
    ? { ...permission, checked: false, radioGroup: [] }
    : { ...permission, checked: true, radioGroup: getScopeOptions(permission), radioValue: getWidestScope(permission) || permission.radioValue })
  return newGroups.map((group, index) => group === groups[index] ? group : { ...group, checked: group.children.every(({ checked }) => checked) })
}

export const setScope = (groups: FunGroup[], id: number, radioValue: number) => updatePermission(groups, id, permission => ({ ...permission, radioValue }))

export function toText(groups: FunGroup[]) {
  return groups.flatMap(({ id, checked, children }) => [
    ...(checked ? [id] : []),
    ...children.filter(permission => permission.checked).map(({ id, radioValue }) => radioValue ? `${id}|${radioValue}` : id),
  ]).join(',')
}
