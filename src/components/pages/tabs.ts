import type { Condition } from '@/components/filterPanel/types'

export interface Tab {
  key: string | number
  title: string
  /** Stands behind the title; a tab without one shows its title alone. */
  count?: number | string
}

const most = 9999

export function tabText({ title, count }: Tab) {
  return count === undefined ? title : `${title}(${Number(count) > most ? `${most}+` : count})`
}

export type Counts = Record<string, number>

/** A tab of a list: what the list asks for while it is chosen, and where its count stands in the answer of all counts. */
export interface ListTab {
  key: string | number
  title: string
  conditions?: Condition
  count?: string | ((counts: Counts) => number | undefined)
}

/** Before the counts have come the titles stand alone. */
export function withCounts(tabs: ListTab[], counts?: Counts): Tab[] {
  return tabs.map(({ key, title, count = '' }) => ({
    key,
    title,
    count: counts && (typeof count === 'function' ? count(counts) : counts[count]),
  }))
}
