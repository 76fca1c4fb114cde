import { crm } from './crm'
import { display } from './display'
import { androidNames, general } from './general'
import { service } from './service'
import { suites } from './suites'
import type { Group, Member } from './types'

/**
 * Codes that the app shares with the backend, and other constants. Don't rename keys, because columns and tabs refer to
 * them as strings. Don't reorder members either: if several have the same code, `getItem` returns the first.
 */
export const Enums = Object.freeze({ ...general, ...androidNames, ...service, ...crm, ...display, ...suites })

type Table = typeof Enums

export type GroupKey = { [K in keyof Table]: Table[K] extends Group ? K : never }[keyof Table]

type CodesIn<G> = { [K in keyof G]: G[K] extends { readonly v: infer V } ? V : never }[keyof G]

/** Codes that a record can have: `Code<'BOOL'>` is 1 | 2. Excludes 0, which filters use for "all". */
export type Code<G extends GroupKey> = Exclude<CodesIn<Table[G]>, 0>

/** A group, its key, or a path from a card column ("SCENE_TYPE.SCENE"). Anything after the "." is ignored. */
type GroupReference = Group | GroupKey | (string & {})

export function getItem(group: GroupReference, value: unknown): Member | undefined {
  const members = typeof group === 'string' ? (Enums as Record<string, unknown>)[group.split('.')[0]] : group
  return Object.values((members ?? {}) as Group).find(({ v }) => v === value)
}

export const getField = (group: GroupReference, value: unknown, key: string) => getItem(group, value)?.[key]

export const getName = (group: GroupReference, value: unknown) => getItem(group, value)?.name
