/** A user or a department, as far as its name goes. */
export interface Named {
  id?: number | string
  real_name?: string
  name?: string
}

export function displayName(record?: Named | string | null, isEmpty = false) {
  return (typeof record === 'object' && (record?.real_name || record?.name)) || (isEmpty ? '' : '无')
}

/** The names of several users in one text. */
export function joinNames(users?: Named | Named[] | string | null) {
  return typeof users === 'object' ? [users ?? []].flat().map(user => displayName(user, true)).filter(Boolean).join(',') : ''
}
