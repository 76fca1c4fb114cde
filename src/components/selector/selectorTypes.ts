import type { PageNumber } from '@/behaviors/usePagedList'

export type Key = number | string
export type Row = Record<string, any>
/** What is kept of a row to be shown; some openers want it in a list. */
export type Text = string | string[]

/** What an opener says about its choice. Each page reads further keys of its own. */
export interface Start extends Row {
  value?: unknown
  /** The texts of `value`, by position, or joined by ",". */
  valueStr?: string | string[] | null
  isMulti?: boolean
  /** Deleted rows are shown, too. */
  isInDel?: boolean
  /** The records of `value`. */
  resultItems?: unknown
}

/** What the person asks for. */
export interface Question {
  keyword: string
  /** The conditions of the page's filter. */
  filter: Row
  /** Nobody has searched or filtered yet. */
  isFirst: boolean
}

/** One way to get rows. */
export interface Source<R> {
  find: (params: any) => Promise<{ data: any, count?: number }>
  /**
   * - "paged" answers page by page, up to its `count`,
   * - "whole" answers everything each time, of which 10 more rows are shown,
   * - "kept" does so once, and the rows follow without further requests,
   * - "oneShot" answers once.
   */
  kind: 'paged' | 'whole' | 'kept' | 'oneShot'
  /** Parameters that go out as they are, even when they are empty. */
  extra?: (start: Start, question: Question) => Row
  /** The rows of the answer. */
  rowsOf?: (data: any, start: Start) => R[]
}

/** What several rows were chosen to. */
export interface Choice<R> {
  value: Key[]
  /** The texts of `value`, by position. */
  valueStr: (Text | undefined)[]
  /** The records that the opener gave or that were tapped here, in the order of `value`. */
  rows: R[]
  /** These and those that were only seen in the list. */
  seen: R[]
  pairs: { key: Key, valueStr: Text }[]
}

/** Nothing is no answer: the page stays. What asks the backend first is a step for `sendOnce`. */
export type Answer = Row | void

export interface SelectorOptions<R> {
  startEvent?: string
  /** The start state as the page takes it, for openers that name their choice otherwise. */
  read?: (start: Start) => Start
  /** The way to the rows; a page without one gives none and keeps waiting. */
  source: (start: Start, question: Question) => Source<R> | undefined
  /** What is asked for. Nothing empty, 0 or false is sent. */
  params?: (start: Start, question: Question, page: PageNumber) => Row
  /** The filter as it stands at first. */
  filter?: Row
  keyOf?: (row: R, start: Start) => Key
  /** A row that can be seen, but not chosen. */
  isLocked?: (row: R, start: Start) => boolean
  /** The text that is kept for a row among several. */
  textOf: (row: R) => Text
  /** What a tap answers where one row is chosen: its key, text and record unless the page says otherwise. */
  single?: (row: R, start: Start) => Answer | Promise<Answer>
  /** What "确定" answers. */
  multi: (choice: Choice<R>, start: Start) => Answer | Promise<Answer>
  /** Runs before the page closes by "取消". */
  cancelled?: () => void
  /** A row that is taken out of the choice and put back is the one from the list, not the opener's. */
  dropOnUntick?: boolean
  /** A tap is answered after this time, during which another one may take its place. */
  pickWait?: number
  pageSize?: number
  /** Milliseconds within which the list is not pulled down twice. */
  pause?: number
}
