import type { FilterItem } from '@/components/filterPanel/types'
import { globalData } from '@/state/session'

/** The usual conditions of the filters of contracts and what belongs to them. */

/** One of a few states, by their numbers from 1 on; 0 is all. */
export function radio(title: string, dataIndex: string, ...texts: string[]): FilterItem {
  return { title, dataIndex, searchKey: dataIndex, type: 'radio-button', default: true, value: 0, options: ['全部', ...texts].map((text, value) => ({ value, text })) }
}

export function input(title: string, dataIndex: string, placeholder = ''): FilterItem {
  return { title, dataIndex, searchKey: dataIndex, type: 'input', inputType: 'text', default: true, placeholder }
}

export function days(title: string, dataIndex: string, searchKey: string): FilterItem {
  return { title, dataIndex: searchKey, searchKey, type: 'data', default: true, startK: `${dataIndex}_start`, endK: `${dataIndex}_end` }
}

/** WeCom finds people by their names alone. */
export const hostName = (hint: string) => globalData.environment ? '人名' : hint
