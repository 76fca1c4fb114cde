import dayjs from 'dayjs'
import type { Column } from '@/components/picker/timeRange'
import type { FieldOption } from '@/types/common'
import { chinaNow } from '@/utils/backendTime'
import { currentPeriod } from '@/utils/periods'
import { format_date } from '@/utils/util'
import { hasValue, presets } from './filterModel'
import type { FilterItem } from './types'

/** The spans of the date presets in days, where their options name no `period` of their own. */
const spans: Record<number, number> = { 1: 7, 2: 30, 3: 90, 4: 365 }

function daysOf({ options }: FilterItem, preset: number, format: string) {
  const period = options?.find(({ value }: { value: number }) => value === preset)?.period
  if (period)
    return currentPeriod(period).map(day => dayjs(day).format(format))
  const days = spans[preset]
  return days ? [chinaNow().subtract(days, 'day').format(format), chinaNow().format(format)] : ['', '']
}

/** The days of a preset as the range of the created date. */
export function choosePreset(items: FilterItem[], item: FilterItem, preset: number) {
  const [startTime, endTime] = daysOf(item, preset, 'YYYY-MM-DD')
  item.value = preset
  for (const created of items.filter(({ searchKey }) => searchKey === 'createDate'))
    Object.assign(created, { startTime, endTime, value: `${startTime}-${endTime}` })
}

/** The days of the chosen presets as of now. Answers whether there are any. */
export function renewPresets(items: FilterItem[]) {
  const chosen = items.filter(({ type, value }) => presets.includes(type) && value)
  chosen.forEach(item => choose(items, item, item.value))
  return chosen.length > 0
}

/** The created date has changed: a preset that it does not follow any more is none. */
export function leavePresets(items: FilterItem[], created?: string) {
  for (const item of items.filter(({ type }) => type === 'only-data-radio-button')) {
    if (daysOf(item, item.value, 'YYYY-MM-DD').join('-') !== created)
      item.value = created ? '' : 0
  }
}

/** The days of a preset as the item's own range. Work reports are asked for with times. */
export function chooseOwnPreset(item: FilterItem, preset: number) {
  const [start, end] = daysOf(item, preset, 'YYYY/MM/DD')
  const isTimed = start && item.filter_module_name === 'report_work_record'
  Object.assign(item, {
    value: preset,
    startTime: isTimed ? `${start} 00:00:00` : start,
    endTime: isTimed ? `${end} 23:59:59` : end,
    content: start && `${start} - ${end}`,
  })
}

const columns: Partial<Record<FilterItem['type'], Column>> = { time_picker: 'hourMin', date_time_picker: 'second', date_time_picker_minute: 'minute' }

/** Where the range picker starts: on the chosen range, else on yesterday and today, or on the whole day. */
export function pickerConfig({ type, startTime, endTime }: FilterItem) {
  const today = dayjs().format('YYYY-MM-DD')
  const isClock = type === 'time_picker'
  const [initStartTime, initEndTime] = isClock
    ? [startTime || '00:00', endTime || '23:59'].map(time => `${today} ${time}`)
    : [startTime || `${dayjs().subtract(1, 'day').format('YYYY-MM-DD')} 00:00:00`, endTime || `${today} 00:00:00`]
  return { endDate: true, column: columns[type] ?? 'day', initStartTime, initEndTime }
}

/** As far as a moment "YYYY-MM-DD HH:mm:ss" is shown. */
const shownLength: Partial<Record<FilterItem['type'], number>> = { date_time_picker: 19, date_time_picker_minute: 16 }

/** Takes the two moments of the range picker. Dates may come in either order; times of day may span midnight. */
export function chooseRange(item: FilterItem, from: string, to: string) {
  if (item.type === 'time_picker') {
    const [start, end] = [from, to].map(moment => moment.slice(11, 16))
    return Object.assign(item, { value: `${start} - ${end}`, startTime: start, endTime: end })
  }
  const [startTime, endTime] = [from, to].sort()
  const shown = [startTime, endTime]
    .map(moment => format_date(moment.slice(0, shownLength[item.type] ?? 10)).replace(' ', '/'))
    .join(' - ')
  const isPreset = item.type === 'data-radio-button'
  return Object.assign(item, { startTime, endTime }, isPreset ? { content: shown, value: 0 } : { value: shown })
}

/** Empties a range. One that offers presets is emptied by these. */
export function clearRange(item: FilterItem) {
  if (item.type !== 'data-radio-button')
    Object.assign(item, { value: '', startTime: '', endTime: '' })
}

/** Chooses an option; what depends on it gets the options that belong to the choice. */
export function chooseOption(items: FilterItem[], item: FilterItem, id: number | string) {
  const isChanged = item.value !== id
  item.value = id
  const dependent = items.find(({ dataIndex }) => item.associatedItem && dataIndex === item.associatedItem)
  if (!dependent)
    return
  const lists: Record<string, any[] | undefined> = { 1: dependent.inWareType, 2: dependent.outWareType, 3: [] }
  dependent.options = lists[id] ?? dependent.options
  if (isChanged)
    dependent.value = ''
}

/** A dependent item has no options before the item that it depends on has a value. */
export function waitsForSource(items: FilterItem[], item: FilterItem) {
  return Boolean(item.isAssociated) && !items.some(({ associatedItem, value }) => associatedItem === item.dataIndex && hasValue(value))
}

/** Takes a path in a tree; its last node is what is asked for, of faults the whole path. */
export function choosePath(item: FilterItem, path: (number | string)[]) {
  const isChosen = Number(path[0]) > 0
  item.categorySelect = isChosen ? path : null
  item.value = !isChosen ? null : item.viewId === 'fault-special' ? path : path[path.length - 1]
}

/** Takes the keys of several options, which chips hand over as texts. */
export function chooseKeys(item: FilterItem, keys: unknown[]) {
  const chosen = (item.options as FieldOption[]).map(({ the_key }) => the_key).filter(key => keys.map(String).includes(String(key)))
  item.value = chosen.length ? chosen : null
}

/** Takes over what a control of the item's type reports. */
export function choose(items: FilterItem[], item: FilterItem, chosen: any) {
  switch (item.type) {
    case 'only-data-radio-button': return choosePreset(items, item, chosen)
    case 'data-radio-button': return chooseOwnPreset(item, chosen)
    case 'my-picker': return chooseOption(items, item, chosen)
    case 'multi-picker': return choosePath(item, chosen)
    case 'multi-select': return chooseKeys(item, chosen)
    default: item.value = chosen
  }
}
