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

/** The names of the chosen options in the order of the choice, retired ones included. Only numeric keys have a name. */
export function namesOf(options: Option[], chosen: Key[], { value, label }: { value: string, label: string }) {
  const number = (key: unknown) => Number.parseInt(String(key))
  return chosen.flatMap(key => options.filter(option => number(option[value]) === number(key)).map(option => option[label])).join(',')
}
