/** A user or a department, as far as its name goes. */
export interface Named {
  id?: number | string
  real_name?: string
  name?: string
  /** By this WeCom knows a user, who may have no other name. */
  suite_user_id?: string
}

/** Whoever is there has a text, if only the id under which WeCom keeps the name. */
export function displayName(record?: Named | string | null, isEmpty = false) {
  return (typeof record === 'object' && (record?.real_name || record?.suite_user_id || record?.name)) || (isEmpty ? '' : '无')
}

export function namesOf(users?: Named | Named[] | string | null) {
  return typeof users === 'object' ? [users ?? []].flat().map(user => displayName(user, true)).filter(Boolean) : []
}

/** The names of several users in one text. */
export const joinNames = (users?: Named | Named[] | string | null) => namesOf(users).join(',')

/** People of whom the backend gives only one text: their names, or inside WeCom the ids by which it knows them. */
export const peopleIn = (names = '') => names.split(',').filter(Boolean).map(real_name => ({ real_name }))

/** What WeCom's element is told of whose name it shall draw. A text that can be no id is a name already, as virtual users have it. */
export function openData(record?: Named | string | null) {
  if (typeof record !== 'object')
    return
  const user = record?.suite_user_id || record?.real_name
  const openid = user || record?.name || ''
  return /^[\w@.-]+$/.test(openid) ? { type: user ? 'userName' : 'departmentName', openid } : undefined
}
