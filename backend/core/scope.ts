import type { Context } from './context'

/**
 * Whether a user's permission includes records that belong to these users and teams. The scope of the permission is 3
 * for all records, 2 for those of the user's teams and their members, and 1 for the user's own.
 */
export function isInScope({ store, user, may }: Context, right: string, userIds: unknown[], teams: unknown[] = []) {
  const scope = may(right)?.data_permission
  const isOwn = Boolean(scope) && userIds.includes(user.id)
  if (scope !== 2 || isOwn)
    return scope === 3 || isOwn
  const teamsOf = store.user.filter(({ id }) => userIds.includes(id)).flatMap(({ team_ids }) => team_ids)
  return [...teams, ...teamsOf].some(id => user.team_ids.includes(id as number))
}
