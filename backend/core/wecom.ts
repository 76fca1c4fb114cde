import type { CategoryNode } from '../../src/types/common'
import type { Store } from '../records'
import type { StoredUser } from '../records/people'

const prefix = 'woDummy'

const flatten = (departments: CategoryNode[]): CategoryNode[] => departments.flatMap(department => [department, ...flatten(department.children ?? [])])

/** Whether the user's name is stored in WeCom. Virtual users don't have a WeCom account. */
export function hasWecomName({ enterprise }: Store, { enterprise_id, is_virtual }: StoredUser) {
  return is_virtual !== 1 && enterprise.some(({ id, permanent_code }) => id === enterprise_id && permanent_code)
}

/** Returns the names that are stored in WeCom, by the ID that the app passes to WeCom's component to display them. */
export function getWecomNames(store: Store) {
  const users = store.user.filter(user => hasWecomName(store, user))
  return new Map<string, string>([
    ...users.map(({ id, real_name }) => [`${prefix}${id}`, real_name] as const),
    ...flatten(users.length ? store.department : []).map(({ id, name }) => [String(id), name] as const),
  ])
}

/**
 * Replaces names by IDs, because WeCom doesn't give other systems the names. User records get a `suite_user_id` instead
 * of the name.
 */
export function replaceWecomNames<T>(store: Store, response: T): T {
  const ids = new Map([...getWecomNames(store)].map(([id, name]) => [name, id]))
  if (!ids.size)
    return response
  return JSON.parse(JSON.stringify(response), (_key, value) => {
    if (typeof value === 'string')
      return value.replace(/[^,/、=$]+/g, part => ids.get(part) ?? part)
    return value?.suite_user_id === '' && value.real_name.startsWith(prefix) ? { ...value, suite_user_id: value.real_name, real_name: '' } : value
  })
}
