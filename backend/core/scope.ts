import type { Context } from './context'

/**
 * Whether a right covers what belongs to these people and teams: by its data permission everything (3), what belongs
 * to the user's teams and their members (2), or only what is the user's own.
 */
export function covers({ store, user, may }: Context, right: string, people: unknown[], teams: unknown[] = []) {
  const scope = may(right)?.data_permission
  const isOwn = Boolean(scope) && people.includes(user.id)
  if (scope !== 2 || isOwn)
    return scope === 3 || isOwn
  const teamsOf = store.user.filter(({ id }) => people.includes(id)).flatMap(({ team_ids }) => team_ids)
  return [...teams, ...teamsOf].some(id => user.team_ids.includes(id as number))
}
