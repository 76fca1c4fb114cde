import type { ListRow } from '@/behaviors/useCardList'
import type { Condition, FilterItem } from '@/components/filterPanel/types'
import type { RecordKind } from '@/state/changes'
import type { CardColumn } from '@/types/card'
import type { PermissionTree } from '@/types/user'
import type { SortOption } from './sorting'
import type { Counts, ListTab } from './tabs'

export interface ListProps<R> {
  pageTitle?: string
  searchPlaceholder?: string
  /** Loads a page of rows. */
  requestFun: (condition: any) => Promise<{ data?: R[], count?: number }>
  /** Additional request parameters. The list reloads when they change. The filter overrides them. */
  conditions?: Condition
  pageSize?: number
  /** Transforms the rows of each response. */
  handleLoadSuccess?: (rows: R[]) => R[]
  /** Updates the list after changes to records of this kind on other pages. */
  kind?: RecordKind
  /** Returns a unique key for a row. Default: `id`. */
  keyOf?: (row: R) => unknown

  /** Columns that the cards can show. Without columns, rows have no card lines (`receiptItem`). */
  itemColumns?: CardColumn[]
  /** Module under which the card layout is saved. Default: `filterModuleName`. */
  cardListModuleName?: string
  /** Columns that the current view hides on the cards. */
  filterViewColumns?: { cardIndex: string }[]
  /** Permissions of the user. If set, wages are hidden from users who have no permission to see them. */
  role?: PermissionTree | null

  /**
   * Module whose extension fields are shown on the cards and in the filter. The user's choice of visible filter items
   * is also saved under it.
   */
  filterModuleName?: string
  /** Like `filterModuleName`, if the cards and the filter show extension fields of several modules. */
  listModuleNameList?: string[]
  /** Filter items of the page. Without them, the list has no filter. */
  filterPanelConfig?: FilterItem[]
  /** Hides the extension fields in the filter. */
  isInspection?: boolean

  /** Without options, the list has no sort button. */
  sortList?: SortOption[]
  /** Storage key for the selected sort order. Default: not stored. */
  sortStorage?: string

  tabs?: ListTab[]
  /** Key of the selected tab. Default: the first tab. */
  tabType?: ListTab['key']
  /** Loads the counts of the tabs. */
  requestTabFun?: (condition: any) => Promise<{ data: Counts }>

  /** Shows the total number of rows above the list. */
  showTotal?: boolean
  /** URL that the add button opens. `addFunction` replaces it. Without both, there is no add button. */
  addUrl?: string
  addFunction?: () => void
}

/** What a page can access in its `List`. The page may remove rows from `dataList`. */
export interface ListHandle<R = any> {
  readonly dataList: ListRow<R>[]
  /**
   * Request parameters of the filter. They override controls outside the filter, which the page then has to show as not
   * selected.
   */
  readonly filterCondition: Condition
  /**
   * Resets the filter items with these keys and reloads the list. Call it when the user changes the same parameters
   * outside the filter. Otherwise, the filter would override the change.
   */
  resetFilterItems: (...keys: string[]) => void
  /** Reloads the list from the first page. */
  onRefresh: () => void
  /** Reloads only the counts of the tabs. */
  countTabs: () => void
  /** Resets the search, the filter and the sort order, and reloads the list. */
  clear: () => void
}
