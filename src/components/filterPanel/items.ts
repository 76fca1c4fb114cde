import { globalData } from '@/state/session'
import type { FilterItem, FilterType } from './types'

/** How lists write the conditions of their filters: title, key and what the type needs. Whatever differs from the usual comes last. */
type More = Partial<FilterItem>

/** The sheet writes what is chosen into its items, so every visit of a page makes its own. */
function item(type: FilterType, title: string, dataIndex: string, more: More = {}): FilterItem {
  return { title, dataIndex, searchKey: dataIndex, type, default: true, ...more }
}

/** A text to look for. */
export const input = (title: string, dataIndex: string, placeholder = '', more?: More) => item('input', title, dataIndex, { inputType: 'text', placeholder, ...more })

export const numbered = (...texts: string[]) => texts.map((text, value) => ({ value, text }))

/** One of a few words, which count from 1 on; 0 is all, once somebody has chosen that. */
export const radio = (title: string, dataIndex: string, words: string[], more?: More) => item('radio-button', title, dataIndex, { options: numbered('全部', ...words), ...more })

/** Whether something has been finished; at first only what has not shows. */
export const progress = (title: string, dataIndex: string) => radio(title, dataIndex, ['已完成', '未完成'], { value: 2 })

/** From one day to another: `key_start` and `key_end` go out. Some are known under another name to those who have chosen their conditions. */
export const days = (title: string, key: string, name = key) => item('data', title, name, { startK: `${key}_start`, endK: `${key}_end` })

/** One of the records that `load` answers. */
export const record = (title: string, dataIndex: string, load: FilterItem['load'], more?: More) => item('my-picker', title, dataIndex, { load, ...more })

/** A place in a tree, such as a category. */
export const branch = (title: string, dataIndex: string, load: FilterItem['load'], more?: More) => item('multi-picker', title, dataIndex, { load, ...more })

/** WeCom finds people and customers by their names alone. */
export const hostName = (hint: string) => globalData.environment ? '人名' : hint
