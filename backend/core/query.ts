import type { FieldValue } from '../../src/types/common'
import type { Params } from './params'
import { getInitials } from './names'

type Row = Record<string, any>

/** Parameters that are neither stored in a record nor compared with its fields when a list is filtered. */
const commonParams = new Set(['id', 'token', 'enterprise_id', 'brand_enterprise_id', 'agent_id', 'channel', 'page_url', 'timestamp', 'sign', 'pageNo', 'pageSize', 'sortField', 'sortOrder', 'keyword', 'goods_keyword', 'contains_disabled'])

export function removeCommonParams(params: Params): Params {
  return Object.fromEntries(Object.entries(params).filter(([key]) => !commonParams.has(key)))
}

/** Returns the value at a path such as "customer.name". If a part of the path is a list, returns a list of values. */
function readPath(row: unknown, path: string): any {
  return path.split('.').reduce<any>((value, key) => Array.isArray(value) ? value.map(item => item?.[key]) : value?.[key], row)
}

/**
 * Returns the value to which a filter or sort key refers: for "customer_name" the name of the linked customer, for
 * "category_id" the IDs of the category and its parents, for "team_id" the IDs of all teams of the record.
 */
function getFilterValue(row: Row, key: string): any {
  const listValue = row[`${key.replace(/_id$/, '')}_path_ids`] ?? row[`${key}s`]
  if (Array.isArray(listValue))
    return listValue
  if (key in row)
    return row[key]
  const extension = row.fieldValueList?.find(({ field_name }: FieldValue) => field_name === key)
  if (extension)
    return extension.the_key ?? extension.the_value
  for (let position = key.lastIndexOf('_'); position > 0; position = key.lastIndexOf('_', position - 1)) {
    const linked = row[key.slice(0, position)]
    if (linked === null)
      return null
    if (typeof linked === 'object')
      return getFilterValue(linked, key.slice(position + 1)) ?? (key.endsWith('_name') ? linked.real_name : undefined)
  }
}

/** Returns a name with its pinyin initials, because users search by both. */
const addInitials = (name?: string) => name && `${name} ${getInitials(name)}`

export const matchesName = (name: string | undefined, filterValue: unknown) => !filterValue || contains(addInitials(name), filterValue)

const contains = (value: unknown, text: unknown) => String(value ?? '').toLowerCase().includes(String(text).trim().toLowerCase())

function matches(value: unknown, filterValue: unknown): boolean {
  if (Array.isArray(filterValue))
    return filterValue.some(item => matches(value, item))
  if (Array.isArray(value))
    return value.some(item => String(item?.id ?? item) === String(filterValue))
  return typeof value === 'string' ? contains(value, filterValue) : String(value) === String(filterValue)
}

function compare(a: any, b: any) {
  if (typeof a === 'number' && typeof b === 'number')
    return a - b
  return String(a ?? '').localeCompare(String(b ?? ''), 'zh-CN', { numeric: true })
}

/**
 * Whether a value isn't before the limit (`side` is "start"), or isn't after it ("end"). A limit without a time
 * includes the whole day. The app sends such limits as midnight, sometimes with slashes.
 */
function isWithin(value: any, limit: unknown, side: string) {
  const dateLimit = /^\d{4}[-/]/.test(String(limit)) && String(limit).replaceAll('/', '-').replace(/ 00:00:00$/, '')
  const order = dateLimit ? compare(String(value).slice(0, dateLimit.length), dateLimit) : compare(value, limit)
  return side === 'start' ? order >= 0 : order <= 0
}

/** Checks a yes/no filter: 1 requires the condition to be true, 2 to be false. 0 or no value accepts both. */
export const matchesYesNo = (filterValue: unknown, isTrue: boolean) => !Number(filterValue) || (Number(filterValue) === 1) === isTrue

/**
 * Returns the rows that match the conditions and the keyword. Conditions on keys that a row doesn't have are ignored,
 * except for extension fields.
 */
export function filterRows<R extends Row>(rows: R[], params: Params, searchPaths: string[]): R[] {
  const conditions = Object.entries(removeCommonParams(params)).filter(([, filterValue]) =>
    filterValue !== '' && filterValue != null && !(Array.isArray(filterValue) && !filterValue.length))
  const keyword = params.keyword || params.goods_keyword
  return rows.filter((row) => {
    if (keyword && !searchPaths.some(path => contains(readPath(row, path), keyword)))
      return false
    if (Number(params.contains_disabled) === 2 && row.is_enable === 2)
      return false
    return conditions.every(([key, filterValue]) => {
      const [, field, side] = key.match(/^(.+)_(start|end)$/) ?? []
      const rawValue = getFilterValue(row, field && !(key in row) ? field : key)
      const value = key.endsWith('name') && typeof rawValue === 'string' ? addInitials(rawValue) : rawValue
      if (value === undefined)
        return !key.startsWith('e___')
      if (!field || key in row)
        return matches(value, filterValue)
      return isWithin(value, filterValue, side)
    })
  })
}

export function sortRows<R extends Row>(rows: R[], { sortField, sortOrder }: Params): R[] {
  if (!sortField)
    return rows
  const sorted = rows.toSorted((a, b) => compare(getFilterValue(a, sortField), getFilterValue(b, sortField)))
  return sortOrder === 'ascend' ? sorted : sorted.reverse()
}

/** Returns the requested page and the total number of rows. Without a page number, returns all rows. */
export function paginate<R>(rows: R[], { pageNo, pageSize }: Params) {
  const size = Number(pageSize) || 10
  const from = (Number(pageNo) - 1) * size
  return { data: pageNo ? rows.slice(from, from + size) : rows, count: rows.length }
}
