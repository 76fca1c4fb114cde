import type { CategoryNode } from '../../src/types/common'
import type { Store } from '../records'
import type { StoredUser } from '../records/people'

const userIdPrefix = 'woDummy'

function flatten(departments: CategoryNode[]): CategoryNode[] {
  return departments.flatMap(department => [department, ...flatten(department.children ?? [])])
}

/**
 * Whether the user's name is stored in WeCom. Only enterprises with a `permanent_code` use WeCom, and virtual users
 * don't have an account there.
 */
export function hasWecomName({ enterprise }: Store, { enterprise_id, is_virtual }: StoredUser) {
  return is_virtual !== 1 && enterprise.some(({ id, permanent_code }) => id === enterprise_id && permanent_code)
}

/** Returns the names that are stored in WeCom, by the ID that the app passes to WeCom's component to display them. */
export function getWecomNames(store: Store) {
  const users = store.user.filter(user => hasWecomName(store, user))
  return new Map<string, string>([
    ...users.map(({ id, real_name }) => [`${userIdPrefix}${id}`, real_name] as const),
    ...flatten(users.length ? store.department : []).map(({ id, name }) => [String(id), name] as const),
  ])
}

/**
 * Replaces names with IDs, because WeCom doesn't share the names with other systems. In user records, the ID is in
 * `suite_user_id` and the name is empty.
 */
export function replaceWecomNames<T>(store: Store, response: T): T {
  const ids = new Map([...getWecomNames(store)].map(([id, name]) => [name, id]))
  if (!ids.size)
    return response
  return JSON.parse(JSON.stringify(response), (_key, value) => {
    // Names can also be part of a list, of a path or of a log text such as `$userName=…$`.
    if (typeof value === 'string')
      return value.replace(/[^,/、=$]+/g, part => ids.get(part) ?? part)
    return value?.suite_user_id === '' && value.real_name.startsWith(userIdPrefix)
      ? { ...value, suite_user_id: value.real_name, real_name: '' }
      : value
  })
}
