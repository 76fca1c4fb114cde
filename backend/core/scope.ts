import type { Context } from './context'

/**
 * Whether the signed-in user may access a record that belongs to `userIds` and `teamIds`. The scope of the permission
 * (`data_permission`) is 3 for all records, 2 for records of the user's teams and their members, and 1 for the user's
 * own records.
 */
export function isInScope({ store, user, getPermission }: Context, permission: string, userIds: unknown[], teamIds: unknown[] = []) {
  const scope = getPermission(permission)?.data_permission
  const isOwn = Boolean(scope) && userIds.includes(user.id)
  if (scope !== 2 || isOwn)
    return scope === 3 || isOwn
  const ownerTeamIds = store.user.filter(({ id }) => userIds.includes(id)).flatMap(({ team_ids }) => team_ids)
  return [...teamIds, ...ownerTeamIds].some(id => user.team_ids.includes(id as number))
}
