import type { UserRecord, UserReference } from '../../src/types/user'
import type { Store } from '../records'
import { categoryPath, pathNames } from '../records/categories'
import type { StoredUser } from '../records/people'

/** Returns the ID, name, avatar and WeCom ID of a user, for records that refer to this user. */
export function getUserSummary(store: Store, id: unknown): UserReference | null {
  const user = store.user.find(user => user.id === Number(id))
  return user ? { id: user.id, real_name: user.real_name, avatar: user.avatar, suite_user_id: user.suite_user_id } : null
}

/** Adds the enterprise, role, teams and department to a user. Removes the password and the WeChat ID. */
export function describeUser(store: Store, { password, openid, ...user }: StoredUser): UserRecord {
  const path = categoryPath(store.department, user.department_id)
  const team = store.team.filter(({ id }) => user.team_ids.includes(id)).map(({ id, name }) => ({ id, name }))
  return {
    ...user,
    enterprise: store.enterprise.find(({ id }) => id === user.enterprise_id),
    role: store.role.find(({ id }) => id === user.role_id),
    team,
    team_names: team.map(({ name }) => name).join(','),
    department: path.at(-1),
    department_path_ids: path.map(({ id }) => id),
    department_path_names: pathNames(store.department, user.department_id),
    qr_code_url: `user:${user.id}`,
  }
}
