import { crm } from './crm'
import { display } from './display'
import { general, platformNames } from './general'
import { service } from './service'
import type { Group, Member } from './types'

/**
 * Every coded value that the app shares with its backend. Columns and tabs name members by their keys, and
 * a look-up finds the first of several members with one code: neither the spelling nor the order may change.
 */
export const Enums = Object.freeze({ ...general, ...platformNames, ...service, ...crm, ...display })

type Table = typeof Enums

export type GroupKey = { [K in keyof Table]: Table[K] extends Group ? K : never }[keyof Table]

type CodeOf<G> = { [K in keyof G]: G[K] extends { readonly v: infer V } ? V : never }[keyof G]

/** The codes that a record may have: `Code<'BOOL'>` is 1 | 2. 0 is none of them, but the filter's "all". */
export type Code<G extends GroupKey> = Exclude<CodeOf<Table[G]>, 0>

/** A group, its key, or the key with a member's behind it as card columns write it ("SCENE_TYPE.SCENE"). */
type GroupName = Group | GroupKey | (string & {})

export function getItem(group: GroupName, value: unknown): Member | undefined {
  const members = typeof group === 'string' ? (Enums as Record<string, unknown>)[group.split('.')[0]] : group
  return Object.values((members ?? {}) as Group).find(({ v }) => v === value)
}

export const getField = (group: GroupName, value: unknown, key: string) => getItem(group, value)?.[key]

export const getName = (group: GroupName, value: unknown) => getItem(group, value)?.name
