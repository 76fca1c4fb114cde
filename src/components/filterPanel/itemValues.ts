import dayjs from 'dayjs'
import type { ColumnSet } from '@/components/picker/timeRange'
import type { FieldOption } from '@/types/common'
import { getChinaNow } from '@/utils/backendTime'
import { getCurrentPeriod } from '@/utils/periods'
import { format_date } from '@/utils/util'
import { hasValue, presetTypes } from './filterModel'
import type { FilterItem } from './types'

/** Number of days of each date preset, for presets without a `period`. */
const presetDays: Record<number, number> = { 1: 7, 2: 30, 3: 90, 4: 365 }

function getPresetDates({ options }: FilterItem, preset: number, format: string) {
  const period = options?.find(({ value }: { value: number }) => value === preset)?.period
  if (period)
    return getCurrentPeriod(period).map(day => dayjs(day).format(format))
  const days = presetDays[preset]
  return days ? [getChinaNow().subtract(days, 'day').format(format), getChinaNow().format(format)] : ['', '']
}

/** Selects a date preset and sets the creation date to its range. */
export function setCreationPreset(items: FilterItem[], item: FilterItem, preset: number) {
  const [startTime, endTime] = getPresetDates(item, preset, 'YYYY-MM-DD')
  item.value = preset
  for (const creationDate of items.filter(({ searchKey }) => searchKey === 'createDate'))
    Object.assign(creationDate, { startTime, endTime, value: `${startTime}-${endTime}` })
}

/** Updates the dates of the selected presets to the current day. Returns whether any preset is selected. */
export function updatePresets(items: FilterItem[]) {
  const selectedPresets = items.filter(({ type, value }) => presetTypes.includes(type) && value)
  selectedPresets.forEach(item => setItemValue(items, item, item.value))
  return selectedPresets.length > 0
}

/**
 * Deselects the date preset if the creation date no longer matches it. Without a creation date, selects the preset for
 * all dates (0).
 */
export function deselectPresets(items: FilterItem[], creationRange?: string) {
  for (const item of items.filter(({ type }) => type === 'only-data-radio-button')) {
    if (getPresetDates(item, item.value, 'YYYY-MM-DD').join('-') !== creationRange)
      item.value = creationRange ? '' : 0
  }
}

/** Selects a date preset of an item that has its own range. For work reports, the range includes times of day. */
export function setOwnPreset(item: FilterItem, preset: number) {
  const [start, end] = getPresetDates(item, preset, 'YYYY/MM/DD')
  const hasTime = start && item.filter_module_name === 'report_work_record'
  Object.assign(item, {
    value: preset,
    startTime: hasTime ? `${start} 00:00:00` : start,
    endTime: hasTime ? `${end} 23:59:59` : end,
    content: start && `${start} - ${end}`,
  })
}

const pickerColumns: Partial<Record<FilterItem['type'], ColumnSet>> = {
  time_picker: 'hourMin',
  date_time_picker: 'second',
  date_time_picker_minute: 'minute',
}

/**
 * Returns the config of the range picker. The picker opens with the selected range. Default: yesterday to today, or the
 * whole day for times of day.
 */
export function getPickerConfig({ type, startTime, endTime }: FilterItem) {
  const today = dayjs().format('YYYY-MM-DD')
  const isTimeOfDay = type === 'time_picker'
  const [initStartTime, initEndTime] = isTimeOfDay
    ? [startTime || '00:00', endTime || '23:59'].map(time => `${today} ${time}`)
    : [startTime || `${dayjs().subtract(1, 'day').format('YYYY-MM-DD')} 00:00:00`, endTime || `${today} 00:00:00`]
  return { endDate: true, column: pickerColumns[type] ?? 'day', initStartTime, initEndTime }
}

/** Number of characters of "YYYY-MM-DD HH:mm:ss" to show. Default: 10, which is the date. */
const textLengths: Partial<Record<FilterItem['type'], number>> = { date_time_picker: 19, date_time_picker_minute: 16 }

/** Sets the range. Dates can be in any order. Times of day aren't sorted, because the range may span midnight. */
export function setRange(item: FilterItem, from: string, to: string) {
  if (item.type === 'time_picker') {
    const [start, end] = [from, to].map(time => time.slice(11, 16))
    return Object.assign(item, { value: `${start} - ${end}`, startTime: start, endTime: end })
  }
  const [startTime, endTime] = [from, to].sort()
  const text = [startTime, endTime]
    .map(time => format_date(time.slice(0, textLengths[item.type] ?? 10)).replace(' ', '/'))
    .join(' - ')
  const isPreset = item.type === 'data-radio-button'
  return Object.assign(item, { startTime, endTime }, isPreset ? { content: text, value: 0 } : { value: text })
}

/** Clears the range. Items with date presets keep theirs, because the user clears it with the preset for all dates. */
export function clearRange(item: FilterItem) {
  if (item.type !== 'data-radio-button')
    Object.assign(item, { value: '', startTime: '', endTime: '' })
}

/**
 * Selects an option. If another item depends on this one, updates its options, and clears its value if the selection
 * has changed.
 */
export function setOption(items: FilterItem[], item: FilterItem, id: number | string) {
  const isChanged = item.value !== id
  item.value = id
  const dependent = items.find(({ dataIndex }) => item.associatedItem && dataIndex === item.associatedItem)
  if (!dependent)
    return
  // Options of the dependent item, by the value of this item. Other values don't change them.
  const optionsByValue: Record<string, any[] | undefined> = { 1: dependent.inWareType, 2: dependent.outWareType, 3: [] }
  dependent.options = optionsByValue[id] ?? dependent.options
  if (isChanged)
    dependent.value = ''
}

/** Whether the item has no options yet, because it depends on another item without a value. */
export function isWaitingForOther(items: FilterItem[], item: FilterItem) {
  return Boolean(item.isAssociated) && !items.some(({ associatedItem, value }) => associatedItem === item.dataIndex && hasValue(value))
}

/** Selects a path in a tree. The list is filtered by its last node, or by the whole path for faults. */
export function setPath(item: FilterItem, path: (number | string)[]) {
  const isSelected = Number(path[0]) > 0
  item.categorySelect = isSelected ? path : null
  item.value = !isSelected ? null : item.viewId === 'fault-special' ? path : path[path.length - 1]
}

/** Selects options by their keys. The picker returns strings, but requests need the original type. */
export function setKeys(item: FilterItem, keys: unknown[]) {
  const selectedKeys = (item.options as FieldOption[]).map(({ the_key }) => the_key).filter(key => keys.map(String).includes(String(key)))
  item.value = selectedKeys.length ? selectedKeys : null
}

/** Sets the value that the item's input element has emitted. */
export function setItemValue(items: FilterItem[], item: FilterItem, newValue: any) {
  switch (item.type) {
    case 'only-data-radio-button': return setCreationPreset(items, item, newValue)
    case 'data-radio-button': return setOwnPreset(item, newValue)
    case 'my-picker': return setOption(items, item, newValue)
    case 'multi-picker': return setPath(item, newValue)
    case 'multi-select': return setKeys(item, newValue)
    default: item.value = newValue
  }
}
