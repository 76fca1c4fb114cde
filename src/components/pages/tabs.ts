import type { Condition } from '@/components/filterPanel/types'

export interface Tab {
  key: string | number
  title: string
  /** Shown in parentheses after the title. */
  count?: number | string
  /** The count hasn't loaded yet. Its space stays free, so that the next tabs don't move under the finger. */
  isCounting?: boolean
}

const maxCount = 9999

export function getTabText({ title, count }: Tab) {
  return count === undefined ? title : `${title}(${Number(count) > maxCount ? `${maxCount}+` : count})`
}

export type Counts = Record<string, number>

/** Tab that filters a list. */
export interface ListTab {
  key: string | number
  title: string
  /** Request parameters that select the rows of the tab. */
  conditions?: Condition
  /** Key of the tab's count in the backend's response, or a function that returns the count. */
  count?: string | ((counts: Counts) => number | undefined)
}

/** Adds the counts to the tabs. They have no count until `counts` has loaded. */
export function withCounts(tabs: ListTab[], counts?: Counts): Tab[] {
  return tabs.map(({ key, title, count = '' }) => ({
    key,
    title,
    isCounting: !counts && Boolean(count),
    count: counts && (typeof count === 'function' ? count(counts) : counts[count]),
  }))
}
