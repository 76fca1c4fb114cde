import type { CategoryNode } from '../../src/types/common'
import type { Store } from '../records'
import type { StoredUser } from '../records/people'

const prefix = 'woDummy'

const nested = (departments: CategoryNode[]): CategoryNode[] => departments.flatMap(department => [department, ...nested(department.children ?? [])])

/** Whether WeCom keeps the name of this person. Virtual users exist here only. */
export function isFromWecom({ enterprise }: Store, { enterprise_id, is_virtual }: StoredUser) {
  return is_virtual !== 1 && enterprise.some(({ id, permanent_code }) => id === enterprise_id && permanent_code)
}

/** The names that WeCom keeps, by the ids for which its element draws them. */
export function wecomNames(store: Store) {
  const people = store.user.filter(user => isFromWecom(store, user))
  return new Map<string, string>([
    ...people.map(({ id, real_name }) => [`${prefix}${id}`, real_name] as const),
    ...nested(people.length ? store.department : []).map(({ id, name }) => [String(id), name] as const),
  ])
}

/** WeCom gives others no names: texts hold ids in their place, and records of people a `suite_user_id` and no name at all. */
export function withoutNames<T>(store: Store, answer: T): T {
  const ids = new Map([...wecomNames(store)].map(([id, name]) => [name, id]))
  if (!ids.size)
    return answer
  return JSON.parse(JSON.stringify(answer), (_key, value) => {
    if (typeof value === 'string')
      return value.replace(/[^,/、=$]+/g, part => ids.get(part) ?? part)
    return value?.suite_user_id === '' && value.real_name.startsWith(prefix) ? { ...value, suite_user_id: value.real_name, real_name: '' } : value
  })
}
