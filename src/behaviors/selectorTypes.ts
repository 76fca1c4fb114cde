import type { PageNumber } from './usePagedList'

export type Key = number | string
export type Row = Record<string, any>

/** What an opener says about its choice. Each page reads further keys of its own. */
export interface Start extends Row {
  value?: unknown
  valueStr?: string | string[] | null
  isMulti?: boolean
  /** Deleted rows are shown, too. */
  isInDel?: boolean
  resultItems?: unknown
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
  extra?: (start: Start, keyword: string) => Row
  /** The rows of the answer. */
  rowsOf?: (data: any, start: Start) => R[]
}

/** What several rows were chosen to, by position. `rows` lacks those that were never seen. */
export interface Choice<R> {
  value: Key[]
  valueStr: (string | undefined)[]
  rows: R[]
  pairs: { key: Key, valueStr: string }[]
  /** Every row that the opener gave or that was chosen here, in that order. */
  seen: R[]
}

export interface SelectorOptions<R> {
  startEvent?: string
  /** Runs for the start state before anything is asked for. */
  started?: (start: Start) => void
  /** Runs for each search before anything is asked for. */
  searched?: () => void
  /** Whether several rows may be chosen; what the opener says counts unless the page says otherwise. */
  isMulti?: (start: Start) => boolean
  /** The keys of the opener's choice and what it knows of them; `value` and `resultItems` unless the page says otherwise. */
  chosen?: (start: Start) => unknown
  held?: (start: Start) => unknown
  /** The opener may give its texts as one, joined by ",". */
  splitsTexts?: boolean
  /** What is asked for. Nothing empty, 0 or false is sent. */
  params?: (start: Start, keyword: string, page: PageNumber) => Row
  /** The way to the rows; a page without one gives none and keeps waiting. */
  source: (start: Start) => Source<R> | undefined
  keyOf?: (row: R, start: Start) => Key
  /** A row that can be seen, but not chosen. */
  isLocked?: (row: R, start: Start) => boolean
  /** The text that is kept for a row among several. */
  textOf: (row: R) => string
  /** What a tap answers where one row is chosen: its key, text and record unless the page says otherwise. */
  single?: (row: R) => Row
  /** What "确定" answers; `loaded` are the rows in the list just now. */
  multi: (choice: Choice<R>, start: Start, loaded: R[]) => Row
  /** Taking a row out of the choice forgets what the opener said about it. */
  dropOnUntick?: boolean
  /** In place of the answer and the way back. */
  onPick?: (row: R) => void
  /** Saves the choice of this opener, which then gets no answer. */
  save?: (choice: Choice<R>, start: Start) => Promise<void> | undefined
  /** Nothing chosen is no answer: the page stays and says this, if anything. */
  emptyText?: string
  /** A tap is answered after this time, during which another one may take its place. */
  pickWait?: number
  pageSize?: number
  /** Milliseconds within which the list is not pulled down twice. */
  pause?: number
  /** What the start state sets off: the usual refresh, one after the wait of a search, or one at once. */
  firstLoad?: 'refresh' | 'search' | 'now'
}
