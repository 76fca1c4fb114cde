import type { PageNumber } from '@/behaviors/usePagedList'

export type Key = number | string
export type Row = Record<string, any>
/** Text of a selected row. Some openers expect it in an array. */
export type RowText = string | string[]

/** Initial state from the opener. Some selectors read further keys. */
export interface InitialState extends Row {
  value?: unknown
  /** Texts of the selected rows, in the order of `value`. A string is split at commas. */
  valueStr?: string | string[] | null
  isMulti?: boolean
  /** Also shows deleted rows and, in some selectors, disabled ones. */
  isInDel?: boolean
  /** Records of the selected rows. */
  resultItems?: unknown
}

/** The user's search and filter. */
export interface SearchInput {
  keyword: string
  /** Conditions of the filter panel. */
  filter: Row
  /** Whether the user hasn't searched or filtered yet. */
  isInitialSearch: boolean
}

/** Operation that returns the rows, and how to read its response. */
export interface RowSource<R> {
  find: (params: any) => Promise<{ data: any, count?: number }>
  /**
   * - "paged": returns one page, and usually the total `count`.
   * - "unpaged": returns all rows, and the list shows them page by page.
   * - "singlePage": returns all rows, and the list shows them at once. Only for short lists.
   */
  kind: 'paged' | 'unpaged' | 'singlePage'
  /** Additional parameters. Unlike `params`, empty values are sent, too. */
  extra?: (initialState: InitialState, searchInput: SearchInput) => Row
  /** Converts the `data` of the response to rows. Default: `data` itself. */
  rowsOf?: (data: any, initialState: InitialState) => R[]
}

/** Selected rows in multi-select. */
export interface SelectedRows<R> {
  value: Key[]
  /** Texts of the selected rows, in the order of `value`. */
  valueStr: (RowText | undefined)[]
  /**
   * Records of the selected rows, in the order of `value`. Doesn't include rows that the opener has selected without
   * passing their records.
   */
  rows: R[]
  /** Like `rows`, but also includes those rows if the list has loaded them. */
  foundRows: R[]
  /** Keys and texts of the selected rows. Can contain a row several times, and rows that the user has deselected. */
  keyTexts: { key: Key, valueStr: RowText }[]
}

/**
 * Result for the opener. If it is undefined, the selector stays open. Functions that send a request to get the result
 * have to use `sendOnce`, otherwise a double tap would send it twice.
 */
export type SelectorResult = Row | void

export interface SelectorOptions<R> {
  /** Event with which the opener sends the initial state. Default: "channelValue". */
  startEvent?: string
  /** Converts the initial state, for openers that use other keys. */
  convertInitialState?: (initialState: InitialState) => InitialState
  /** Returns where to load the rows from. If it returns undefined, the list keeps showing the loading indicator. */
  source: (initialState: InitialState, searchInput: SearchInput) => RowSource<R> | undefined
  /** Returns the request parameters. Empty strings, 0 and false aren't sent. Default: the search text and the page. */
  params?: (initialState: InitialState, searchInput: SearchInput, page: PageNumber) => Row
  /** Initial conditions of the filter panel. */
  filter?: Row
  /** Returns the key that identifies a row in the selection. Default: its ID. */
  keyOf?: (row: R, initialState: InitialState) => Key
  /** Whether the row is shown, but can't be selected. */
  isLocked?: (row: R, initialState: InitialState) => boolean
  /** Returns the text of a selected row for `valueStr`. */
  textOf: (row: R) => RowText
  /** Returns the result when the user taps a row in single selection. Default: the ID, the text and the record. */
  getSingleResult?: (row: R, initialState: InitialState) => SelectorResult | Promise<SelectorResult>
  /** Returns the result when the user taps "确定" in multi-select. */
  getMultiResult: (selection: SelectedRows<R>, initialState: InitialState) => SelectorResult | Promise<SelectorResult>
  /** Called before the page closes when the user taps "取消". */
  onCancel?: () => void
  /**
   * Discards the opener's record and text when the user deselects a row. If the user selects it again, those from the
   * list are used. Default: false.
   */
  discardOnDeselect?: boolean
  /** Debounces taps in single selection, in ms, so that only the last tapped row counts. */
  tapDebounce?: number
  pageSize?: number
  /** Throttles refreshing and debounces searches, in ms. Default: 500. */
  interval?: number
}
