import type { Numeric } from './decimal'
import { amountInputBoxListener, inUnits } from './number'

/** 0 is a value; an empty text, false and what is absent are not. */
export const isNull = (value: unknown) => value === undefined || value === null || value === false || value === ''

export const isEmptyObject = (value: unknown) => Object.keys(value ?? {}).length === 0

export function typeOfValue(value: unknown) {
  const type = typeof value
  return type === 'string' || type === 'object' ? type : undefined
}

export type LogPart = string | { userName: { real_name: string } } | { departmentName: { name: string } }

/** Log texts carry names of people and departments that WeCom has to draw: "$userName=…$". */
export function analyseLogContent<T>(text: T): T | LogPart[] {
  if (typeof text !== 'string' || !text.includes('$'))
    return text
  return text.split('$').map((part) => {
    if (part.includes('userName='))
      return { userName: { real_name: part.split('userName=')[1] } }
    if (part.includes('departmentName='))
      return { departmentName: { name: part.split('departmentName=')[1] } }
    return part
  })
}

type Branch<T> = T & { id: number | string, parent_id?: number | string | null, children?: Branch<T>[] }

/** Hangs each element below its parent and returns those without one. The elements themselves are changed. */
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

/** One flat record whose keys are the paths to the leaves: { "a.0.b": 1 }. */
export function flatten(value: object, path = ''): Record<string, unknown> {
  return Object.assign({}, ...Object.entries(value).map(([key, item]) =>
    item && typeof item === 'object' ? flatten(item, `${path + key}.`) : { [path + key]: item }))
}

/** A percentage with two decimals. */
export function getProgress(done: Numeric, total: Numeric) {
  return Number(total) ? ((Number(done) || 0) / Number(total) * 100).toFixed(2) : 0
}

/** Makes counts fit their badges, in the record itself. */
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

export function setMorKm(metres: Numeric) {
  const distance = Number(metres)
  if (!distance)
    return '-'
  return distance < 1000 ? `${metres}m` : `${(distance / 1000).toFixed(2)}km`
}

/** Large numbers in their unit; smaller ones as they are. */
export function numberFormat(value: Numeric, digits = 2) {
  const { amount, unit } = inUnits(Number(value) || 0)
  return unit ? amount.toFixed(digits) + unit : String(value ?? '')
}

/** Cleans a typed amount like `amountInputBoxListener`, but only cuts to 2 or 8 decimals. */
export function inputFormat(value: Numeric, max = 99999999, decimals = 2) {
  return amountInputBoxListener(value, max, [2, 8].includes(decimals) ? decimals : Infinity)
}

/** Takes over what was typed, then holds it within its limits once the input has drawn it. */
export function inputFilter<K extends string>(event: { detail: { value: string } }, target: Record<K, unknown>, key: K, { min, max }: { min?: number, max?: number } = {}) {
  target[key] = event.detail.value
  return Promise.resolve().then(() => {
    const typed = Number.parseFloat(event.detail.value)
    if (min !== undefined && typed < min)
      target[key] = min
    if (max !== undefined && typed > max)
      target[key] = max
  })
}

/** Some phones only read dates with slashes. */
export const format_date = (text: string) => text.replace(/-/g, '/')

export function getFormatSeconds(seconds: number) {
  return { second: seconds % 60, minute: Math.floor(seconds / 60) % 60, hour: Math.floor(seconds / 3600) }
}

export const timeToMinutes = (hours: Numeric = 0, minutes: Numeric = 0) => (Number(hours) || 0) * 60 + (Number(minutes) || 0)

/** An independent copy of plain records and lists. */
export function deepClone<T>(value: T): T {
  if (Array.isArray(value))
    return value.map(deepClone) as T
  if (!value || Object.prototype.toString.call(value) !== '[object Object]')
    return value
  return Object.fromEntries(Object.entries(value).map(([key, part]) => [key, deepClone(part)])) as T
}

/** Lets a handler that is called with a plain record read it like data attributes. */
export function datasetHandle(event: { currentTarget?: { dataset?: object } }, values: object) {
  event.currentTarget ??= {}
  event.currentTarget.dataset = { ...event.currentTarget.dataset, ...values }
}
