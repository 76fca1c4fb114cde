import { globalData } from '@/state/session'
import type { FilterItem, FilterType } from './types'

/** Properties that override the defaults of the functions below. */
type More = Partial<FilterItem>

/**
 * Creates a filter item. Pages have to create new items each time they open, because the filter sheet writes the user's
 * input into them.
 */
function item(type: FilterType, title: string, dataIndex: string, more: More = {}): FilterItem {
  return { title, dataIndex, searchKey: dataIndex, type, default: true, ...more }
}

/** Filters by text. */
export const input = (title: string, dataIndex: string, placeholder = '', more?: More) => item('input', title, dataIndex, { inputType: 'text', placeholder, ...more })

export const numbered = (...texts: string[]) => texts.map((text, value) => ({ value, text }))

/** Filters by one of a few options. Their values start at 1; 0 means "all". */
export const radio = (title: string, dataIndex: string, words: string[], more?: More) => item('radio-button', title, dataIndex, { options: numbered('全部', ...words), ...more })

/** Filters by completion status. By default, only unfinished records are shown. */
export const progress = (title: string, dataIndex: string) => radio(title, dataIndex, ['已完成', '未完成'], { value: 2 })

/**
 * Filters by a date range, sent as `key_start` and `key_end`. Pass `name` if the user's choice of visible items is
 * saved with another name than `key`.
 */
export const days = (title: string, key: string, name = key) => item('data', title, name, { startK: `${key}_start`, endK: `${key}_end` })

/** Filters by one of the records that `load` returns. */
export const record = (title: string, dataIndex: string, load: FilterItem['load'], more?: More) => item('my-picker', title, dataIndex, { load, ...more })

/** Filters by a node of a tree, such as a category. */
export const branch = (title: string, dataIndex: string, load: FilterItem['load'], more?: More) => item('multi-picker', title, dataIndex, { load, ...more })

/**
 * Returns the title or placeholder of a search by name: `hint`, or "人名" in WeCom, which can't search by pinyin
 * initials.
 */
export const hostName = (hint: string) => globalData.environment ? '人名' : hint
