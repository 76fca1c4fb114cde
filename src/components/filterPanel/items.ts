import { globalData } from '@/state/session'
import type { FilterItem, FilterType } from './types'

/** Properties that override the defaults of the functions below. */
type Overrides = Partial<FilterItem>

/**
 * Creates a filter item. Pages have to create new items each time they open, because the filter sheet writes the user's
 * input into them.
 */
function createItem(type: FilterType, title: string, dataIndex: string, overrides: Overrides = {}): FilterItem {
  return { title, dataIndex, searchKey: dataIndex, type, default: true, ...overrides }
}

/** Filters by text. */
export function input(title: string, dataIndex: string, placeholder = '', overrides?: Overrides) {
  return createItem('input', title, dataIndex, { inputType: 'text', placeholder, ...overrides })
}

/** Creates options with the values 0, 1, 2 and so on. */
export const toOptions = (...texts: string[]) => texts.map((text, value) => ({ value, text }))

/** Filters by one of a few options. Their values start at 1; 0 means "all". */
export function radio(title: string, dataIndex: string, labels: string[], overrides?: Overrides) {
  return createItem('radio-button', title, dataIndex, { options: toOptions('全部', ...labels), ...overrides })
}

/** Filters by completion status. By default, only unfinished records are shown. */
export const completionStatus = (title: string, dataIndex: string) => radio(title, dataIndex, ['已完成', '未完成'], { value: 2 })

/**
 * Filters by a date range, sent as `key_start` and `key_end`. `savedAs` is the name of the item in the saved choice of
 * visible items. Default: `key`.
 */
export function dateRange(title: string, key: string, { savedAs = key } = {}) {
  return createItem('data', title, savedAs, { startK: `${key}_start`, endK: `${key}_end` })
}

/** Filters by one of the options that `load` returns. */
export function picker(title: string, dataIndex: string, load: FilterItem['load'], overrides?: Overrides) {
  return createItem('my-picker', title, dataIndex, { load, ...overrides })
}

/** Filters by a node of a tree, such as a category. */
export function treeNode(title: string, dataIndex: string, load: FilterItem['load'], overrides?: Overrides) {
  return createItem('multi-picker', title, dataIndex, { load, ...overrides })
}

/**
 * Returns the title or placeholder of a search by name: `hint`, or "人名" in WeCom, which can't search by pinyin
 * initials.
 */
export const nameSearchText = (hint: string) => globalData.environment ? '人名' : hint
