import type { ExtField } from '@/types/common'
import type { Condition, FilterItem } from './types'

/** Whether the value of an item is set. 0 ("all") and "" count as not set, an empty array as set. */
export const hasValue = (value: unknown) => Array.isArray(value) || Boolean(value)

/**
 * Returns the properties of a filter item that depend on the extension field's type, or null if lists can't be filtered
 * by the field.
 */
function getTypeProps({ name, type, data, field_options = [] }: ExtField): Pick<FilterItem, 'type'> & Partial<FilterItem> | null {
  const range = { startK: `${name}_start`, endK: `${name}_end` }
  switch (type) {
    case 'mobile': return { type: 'number', inputType: 'number' }
    case 'selector': return {
      type: 'my-picker',
      options: field_options.map(({ the_key, the_value, del }) => ({ id: the_key, name: the_value, del })),
    }
    case 'multi_selector': return { type: 'multi-select', options: field_options }
    case 'association_object': return { type: 'association-object-selector', data }
    case 'num_ipt': return { type: 'number-range', ...range }
    case 'date':
    case 'datetime': return { type: 'data', ...range }
    case 'text_ipt':
    case 'multi_text_ipt':
    case 'email':
    case 'express_number':
    case 'formula':
    case 'banner': return { type: 'input', inputType: 'text' }
    case 'file':
    case 'shot':
    case 'location':
    case 'sign':
    case 'association_attr': return null
  }
}

export function fieldsToItems(fields: ExtField[]): FilterItem[] {
  return fields.flatMap((field) => {
    const { label: title, name, module: filter_module_name, isAssociationAttributeType } = field
    const typeProps = !isAssociationAttributeType && getTypeProps(field)
    return typeProps ? [{ title, dataIndex: name, searchKey: name, filter_module_name, ...typeProps }] : []
  })
}

/** Copies the user's input from the previous item, unless the new item already has a value. */
function copyInput(item: FilterItem, { value, startTime, endTime, content, categorySelect, options }: FilterItem) {
  if (!hasValue(item.value) && hasValue(value))
    Object.assign(item, { value, startTime, endTime, content, categorySelect, options: item.options ?? options })
}

/**
 * Returns the filter items for the page's own items and the extension fields. New items take over the input of the
 * previous item with the same `dataIndex`.
 */
export function buildItems(pageItems: FilterItem[], fields: ExtField[], previousItems: FilterItem[] = []): FilterItem[] {
  const items = [...pageItems, ...fieldsToItems(fields)]
  for (const item of items.filter(item => !previousItems.includes(item)))
    copyInput(item, previousItems.find(({ dataIndex }) => dataIndex === item.dataIndex) ?? item)
  return items
}

/** Returns the request parameters of a range. Undefined bounds are omitted. */
function toRangeParams({ startK, endK }: FilterItem, start?: unknown, end?: unknown): Condition {
  return Object.fromEntries([[startK, start], [endK, end]].filter(([key, bound]) => key && bound !== undefined))
}

/** Parses the bounds of a range, and swaps them if the user has entered the higher one first. */
function parseBounds(texts: string[]) {
  const [low, high] = texts.map(text => Number.parseFloat(text))
  return (low > high ? [high, low] : [low, high]).map(bound => Number.isNaN(bound) ? undefined : bound)
}

function toItemCondition(item: FilterItem): Condition {
  const { type, dataIndex, startTime, endTime } = item
  const value = typeof item.value === 'string' ? item.value.trim() : item.value
  const valueParam = hasValue(value) ? { [dataIndex]: value } : {}
  if (type === 'multi-select')
    return { [dataIndex]: value }
  if (type === 'data-radio-button')
    return { ...valueParam, ...toRangeParams(item, startTime, endTime) }
  if (!hasValue(value))
    return {}
  switch (type) {
    case 'address':
      return Object.fromEntries(['province_code', 'city_code', 'area_code']
        .map((key, level) => [key, value[level]])
        .filter(([, code]) => code))
    case 'number-range':
      return toRangeParams(item, ...parseBounds(value))
    case 'time_picker':
      return { ...toRangeParams(item, startTime, endTime), ...valueParam }
    case 'data':
    case 'date_time_picker':
    case 'date_time_picker_minute':
      return toRangeParams(item, startTime, endTime)
    default:
      return valueParam
  }
}

/** Returns the request parameters of the items. If two items set the same parameter, the later one wins. */
export function toCondition(items: FilterItem[]): Condition {
  return Object.assign({}, ...items.map(toItemCondition))
}

const dateTypes = ['data', 'date_time_picker', 'date_time_picker_minute']

/**
 * Returns the `searchKey` of the `submit` event: `isRest` of the last date range that has a value, or "" if there is
 * none.
 */
export function getSubmittedSearchKey(items: FilterItem[]) {
  const ranges = items.filter(({ type, value }) => dateTypes.includes(type) && hasValue(value))
  return ranges.length ? ranges[ranges.length - 1].isRest : ''
}

/**
 * Types with date presets. "only-data-radio-button" sets the range of the creation date, "data-radio-button" has its
 * own range.
 */
export const presetTypes = ['only-data-radio-button', 'data-radio-button']
/** Types with a selector. Their `options` is the selected record or records. */
const recordTypes = ['work-chat-user-name', 'customer-name', 'goods-name', 'association-object-selector']

export function resetItem(item: FilterItem) {
  const emptyValue = presetTypes.includes(item.type) ? 0 : ''
  Object.assign(item, { value: item.is_supplier_enabled ? 1 : emptyValue, startTime: '', endTime: '', content: '', categorySelect: null })
  if (recordTypes.includes(item.type))
    item.options = undefined
  if (item.isAssociated)
    item.options = []
}
