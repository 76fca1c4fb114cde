import type { Numeric } from './decimal'
import { amountInputBoxListener, splitUnit } from './number'

/** Whether a value is missing. 0 isn't, but "" and false are. */
export const isNull = (value: unknown) => value === undefined || value === null || value === false || value === ''

export const isEmptyObject = (value: unknown) => Object.keys(value ?? {}).length === 0

/** Returns "string" for texts, "object" for objects, arrays and null, otherwise undefined. */
export function typeOfValue(value: unknown) {
  const type = typeof value
  return type === 'string' || type === 'object' ? type : undefined
}

export type LogPart = string | { userName: { real_name: string } } | { departmentName: { name: string } }

/** Splits a log text at the names of users and departments ("$userName=…$"), which `WecomName` renders. */
export function analyseLogContent<T>(text: T): T | LogPart[] {
  if (typeof text !== 'string' || !text.includes('$'))
    return text
  return text.split('$').map((part, index, parts) => {
    if (part.includes('userName='))
      return { userName: { real_name: part.split('userName=')[1] } }
    if (part.includes('departmentName='))
      return { departmentName: { name: part.split('departmentName=')[1] } }
    // A "$" between two texts doesn't mark a name.
    return index && !/(?:user|department)Name=/.test(parts[index - 1]) ? `$${part}` : part
  })
}

type Branch<T> = T & { id: number | string, parent_id?: number | string | null, children?: Branch<T>[] }

/**
 * Converts a list to a tree: adds `children` to the elements, and returns those whose parent isn't in the list. Changes
 * the elements themselves.
 */
export function arrayToTree<T extends object>(list: Branch<T>[]) {
  if (!Array.isArray(list))
    return []
  const byId = new Map(list.map(item => [String(item.id), item]))
  list.forEach(item => delete item.children)
  return list.filter((item) => {
    const parent = byId.get(String(item.parent_id))
    if (parent)
      (parent.children ??= []).push(item)
    return !parent
  })
}

/** Converts nested objects to a flat one with paths as keys, such as { "a.0.b": 1 }. */
export function flatten(value: object, path = ''): Record<string, unknown> {
  return Object.assign({}, ...Object.entries(value).map(([key, item]) =>
    item && typeof item === 'object' ? flatten(item, `${path + key}.`) : { [path + key]: item }))
}

/** Returns a percentage with two decimal places, or 0 if the total is 0 or missing. */
export function getProgress(done: Numeric, total: Numeric) {
  return Number(total) ? ((Number(done) || 0) / Number(total) * 100).toFixed(2) : 0
}

/** Formats counts for badges: 0 becomes "0", and everything above 9999 becomes "9999+". Changes the object itself. */
export function findMax<T extends object>(counts: T) {
  const badges = counts as Record<string, unknown>
  for (const [key, count] of Object.entries(counts)) {
    if (count === 0)
      badges[key] = '0'
    else if (Number(count) > 9999)
      badges[key] = '9999+'
  }
  return counts
}

/** Formats a distance, such as "999m" or "1.23km". */
export function setMorKm(meters: Numeric) {
  const distance = Number(meters)
  if (!distance)
    return '-'
  return distance < 1000 ? `${meters}m` : `${(distance / 1000).toFixed(2)}km`
}

/** Formats large numbers with their unit. Others are returned unchanged, as a text. */
export function numberFormat(value: Numeric, digits = 2) {
  const { amount, unit } = splitUnit(Number(value) || 0)
  return unit ? amount.toFixed(digits) + unit : String(value ?? '')
}

/** Like `amountInputBoxListener`, but only limits the decimal places if `decimals` is 2 or 8. */
export function inputFormat(value: Numeric, max = 99999999, decimals = 2) {
  return amountInputBoxListener(value, max, [2, 8].includes(decimals) ? decimals : Infinity)
}

/**
 * Stores the typed value, and then limits it to `min` and `max` in a second update. Otherwise an input whose value was
 * already at the limit would keep showing the typed number.
 */
export function inputFilter<K extends string>(
  event: { detail: { value: string } },
  target: Record<K, unknown>,
  key: K,
  { min, max }: { min?: number, max?: number } = {},
) {
  target[key] = event.detail.value
  return Promise.resolve().then(() => {
    const number = Number.parseFloat(event.detail.value)
    if (min !== undefined && number < min)
      target[key] = min
    if (max !== undefined && number > max)
      target[key] = max
  })
}

/** Replaces hyphens in a date, because older iOS versions can't parse them if the date has a time. */
export const format_date = (text: string) => text.replace(/-/g, '/')

export function getFormatSeconds(seconds: number) {
  return { second: seconds % 60, minute: Math.floor(seconds / 60) % 60, hour: Math.floor(seconds / 3600) }
}

export const timeToMinutes = (hours: Numeric = 0, minutes: Numeric = 0) => (Number(hours) || 0) * 60 + (Number(minutes) || 0)

/** Copies nested plain objects and arrays. */
export function deepClone<T>(value: T): T {
  if (Array.isArray(value))
    return value.map(deepClone) as T
  if (!value || Object.prototype.toString.call(value) !== '[object Object]')
    return value
  return Object.fromEntries(Object.entries(value).map(([key, part]) => [key, deepClone(part)])) as T
}

/**
 * Adds values to the dataset of an event, so that a handler that reads data attributes can be called with any object.
 */
export function datasetHandle(event: { currentTarget?: { dataset?: object } }, values: object) {
  event.currentTarget ??= {}
  event.currentTarget.dataset = { ...event.currentTarget.dataset, ...values }
}
