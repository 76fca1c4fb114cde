import type { Condition } from '@/components/filterPanel/types'

export interface Tab {
  key: string | number
  title: string
  /** Shown in parentheses after the title. */
  count?: number | string
}

const maxCount = 9999

export function getTabText({ title, count }: Tab) {
  return count === undefined ? title : `${title}(${Number(count) > maxCount ? `${maxCount}+` : count})`
}

export type Counts = Record<string, number>

/**
 * Tab of a list. `conditions` are its request parameters. `count` is the key of its count in the backend's response, or
 * a function that returns the count.
 */
export interface ListTab {
  key: string | number
  title: string
  conditions?: Condition
  count?: string | ((counts: Counts) => number | undefined)
}

/** Adds the counts to the tabs once they have loaded. */
export function withCounts(tabs: ListTab[], counts?: Counts): Tab[] {
  return tabs.map(({ key, title, count = '' }) => ({
    key,
    title,
    count: counts && (typeof count === 'function' ? count(counts) : counts[count]),
  }))
}
