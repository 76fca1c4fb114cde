import { isRetired } from '@/utils/extFields/values'
import { isDisabled } from '@/utils/records'

export type Option = Record<string, any>
export type Key = string | number

/** Options that carry `is_enable` are judged by it, the others by whether they have been retired. */
export const isOffered = (option: Option) => 'is_enable' in option ? isEnabled(option) : !isRetired(option)

export const isEnabled = (option: Option) => !isDisabled(option)

export const isLive = (option: Option) => !isRetired(option)

/** Keys come from routes and forms as texts, too. */
export const isSameKey = (a: unknown, b: unknown) => String(a) === String(b)

interface Choice {
  /** What is chosen; keys without a value are no choice. */
  chosen: (Key | null | undefined)[]
  /** The chosen records as their owner has them: the list may be late, or not know them any more. */
  known?: (Option | null | undefined)[] | Option | null
  /** The fields of an option that are its value and its name. */
  names: { value: string, label: string }
  isOffered: (option: Option) => boolean
}

/**
 * What a picker shows: what is offered, with whatever else is chosen in front of it. So a choice has its name and stays
 * until the person changes it. Without `options` yet, only those that have a name are shown.
 */
export function withChosen(options: Option[] | undefined, { chosen, known, names: { value, label }, isOffered }: Choice): Option[] {
  const find = (rows: Option[], key: unknown) => rows.find(row => isSameKey(row[value], key))
  const offered = (options ?? []).filter(isOffered)
  const named = [...[known ?? []].flat().flatMap(record => record ?? []), ...options ?? []].filter(row => row[label])
  const rows = chosen.filter(key => Number(key ?? 0) !== 0).flatMap(key => find(named, key) ?? (options ? { [value]: key, [label]: '已失效' } : []))
  return [...rows.filter(row => !find(offered, row[value])), ...offered.map(option => find(rows, option[value]) ?? option)]
}
