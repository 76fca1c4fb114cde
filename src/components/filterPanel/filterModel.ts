import type { ExtField } from '@/types/common'
import type { Condition, FilterItem } from './types'

/** 0 stands for "all"; an empty list is a value. */
export const hasValue = (value: unknown) => Array.isArray(value) || Boolean(value)

/** How a value of a configured field is asked for, if it can be. */
function controlOf({ name, type, data, field_options = [] }: ExtField): Pick<FilterItem, 'type'> & Partial<FilterItem> | null {
  const range = { startK: `${name}_start`, endK: `${name}_end` }
  switch (type) {
    case 'mobile': return { type: 'number', inputType: 'number' }
    case 'selector': return { type: 'my-picker', options: field_options.map(({ the_key, the_value, del }) => ({ id: the_key, name: the_value, del })) }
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
    const control = !isAssociationAttributeType && controlOf(field)
    return control ? [{ title, dataIndex: name, searchKey: name, filter_module_name, ...control }] : []
  })
}

/** What was entered stays when a list is replaced by a new one with the same conditions. */
function takeOver(item: FilterItem, { value, startTime, endTime, content, categorySelect, options }: FilterItem) {
  if (!hasValue(item.value) && hasValue(value))
    Object.assign(item, { value, startTime, endTime, content, categorySelect, options: item.options ?? options })
}

/**
 * The conditions of a sheet: the page's own items, then the configured fields. An item that was not in the list
 * before takes over what was entered under its `dataIndex`.
 */
export function buildItems(pageItems: FilterItem[], fields: ExtField[], before: FilterItem[] = []): FilterItem[] {
  const items = [...pageItems, ...fieldsToItems(fields)]
  for (const item of items.filter(item => !before.includes(item)))
    takeOver(item, before.find(({ dataIndex }) => dataIndex === item.dataIndex) ?? item)
  return items
}

/** A bound that was not given leaves its key out. */
function between({ startK, endK }: FilterItem, start?: unknown, end?: unknown): Condition {
  return Object.fromEntries([[startK, start], [endK, end]].filter(([key, bound]) => key && bound !== undefined))
}

/** The bounds as numbers. Who enters them backwards means the same. */
function toNumbers(texts: string[]) {
  const [low, high] = texts.map(text => Number.parseFloat(text))
  return (low > high ? [high, low] : [low, high]).map(bound => Number.isNaN(bound) ? undefined : bound)
}

function conditionOf(item: FilterItem): Condition {
  const { type, dataIndex, value, startTime, endTime } = item
  const own = hasValue(value) ? { [dataIndex]: value } : {}
  if (type === 'multi-select')
    return { [dataIndex]: value }
  if (type === 'data-radio-button')
    return { ...own, ...between(item, startTime, endTime) }
  if (!hasValue(value))
    return {}
  switch (type) {
    case 'address':
      return Object.fromEntries(['province_code', 'city_code', 'area_code'].map((key, level) => [key, value[level]]).filter(([, code]) => code))
    case 'number-range':
      return between(item, ...toNumbers(value))
    case 'time_picker':
      return { ...between(item, startTime, endTime), ...own }
    case 'data':
    case 'date_time_picker':
    case 'date_time_picker_minute':
      return between(item, startTime, endTime)
    default:
      return own
  }
}

/** What the items ask for. Of two that write the same key the later one counts. */
export function toCondition(items: FilterItem[]): Condition {
  return Object.assign({}, ...items.map(conditionOf))
}

const dated = ['data', 'date_time_picker', 'date_time_picker_minute']

/** The mark of the last range that counts, if it has one. */
export function markOf(items: FilterItem[]) {
  const ranges = items.filter(({ type, value }) => dated.includes(type) && hasValue(value))
  return ranges.length ? ranges[ranges.length - 1].isRest : ''
}

export const presets = ['only-data-radio-button', 'data-radio-button']
const ofRecords = ['work-chat-user-name', 'customer-name', 'goods-name', 'association-object-selector']

export function resetItem(item: FilterItem) {
  const none = presets.includes(item.type) ? 0 : ''
  Object.assign(item, { value: item.is_supplier_enabled ? 1 : none, startTime: '', endTime: '', content: '', categorySelect: null })
  if (ofRecords.includes(item.type))
    item.options = undefined
  if (item.isAssociated)
    item.options = []
}
