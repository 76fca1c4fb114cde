/** User or department, with the fields that can contain its name. */
export interface NamedRecord {
  id?: number | string
  real_name?: string
  name?: string
  /** WeCom ID of a user. Some users have no name, only this ID. */
  suite_user_id?: string
}

/**
 * Returns the real name or WeCom ID of a user, or the name of a department. If there is none, or `record` is a string,
 * returns "无", or "" with `isEmpty`.
 */
export function getDisplayName(record?: NamedRecord | string | null, isEmpty = false) {
  return (typeof record === 'object' && (record?.real_name || record?.suite_user_id || record?.name)) || (isEmpty ? '' : '无')
}

export function getNames(users?: NamedRecord | NamedRecord[] | string | null) {
  return typeof users === 'object' ? [users ?? []].flat().map(user => getDisplayName(user, true)).filter(Boolean) : []
}

export const joinNames = (users?: NamedRecord | NamedRecord[] | string | null) => getNames(users).join(',')

/**
 * Converts comma-separated names from the backend to user records. For WeCom users, the backend sends IDs instead of
 * names.
 */
export const parseUserNames = (names = '') => names.split(',').filter(Boolean).map(real_name => ({ real_name }))

/**
 * Returns the attributes for WeCom's `ww-open-data` element, or undefined if the name can't be a WeCom ID. For example,
 * virtual users have no WeCom account, so their record contains a Chinese name.
 */
export function getOpenDataAttributes(record?: NamedRecord | string | null) {
  if (typeof record !== 'object')
    return
  const user = record?.suite_user_id || record?.real_name
  const openid = user || record?.name || ''
  return /^[\w@.-]+$/.test(openid) ? { type: user ? 'userName' : 'departmentName', openid } : undefined
}
