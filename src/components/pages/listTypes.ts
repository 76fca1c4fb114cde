import type { ListRow } from '@/behaviors/useCardList'
import type { Condition, FilterItem } from '@/components/filterPanel/types'
import type { RecordKind } from '@/state/changes'
import type { CardColumn } from '@/types/card'
import type { RightsTree } from '@/types/user'
import type { SortOption } from './sorting'
import type { Counts, ListTab } from './tabs'

export interface ListProps<R> {
  pageTitle?: string
  searchPlaceholder?: string
  /** The operation that answers a page of rows. */
  requestFun: (condition: any) => Promise<{ data?: R[], count?: number }>
  /** What the page asks for besides search, filter and sort; the list loads anew when it changes. The filter wins over it. */
  conditions?: Condition
  pageSize?: number
  /** Prepares the rows of each answer. */
  handleLoadSuccess?: (rows: R[]) => R[]
  /** When the list shows again, rows of this kind that were deleted meanwhile are gone, and changed ones are new. */
  kind?: RecordKind
  /** What tells rows apart where ids don't. */
  keyOf?: (row: R) => unknown

  /** What the cards can show. Without columns the rows get no `receiptItem`. */
  itemColumns?: CardColumn[]
  /** The name under which the layout of the cards is saved, where it is not `filterModuleName`. */
  cardListModuleName?: string
  /** Columns that the page's current view takes off the cards. */
  filterViewColumns?: { cardIndex: string }[]
  /** The rights tree, where cards may show wages. */
  role?: RightsTree | null

  /** The module of the configured fields, which cards and filter offer, too, and of the saved choice of conditions. */
  filterModuleName?: string
  /** Several modules whose configured fields are offered together. */
  listModuleNameList?: string[]
  /** The page's own conditions; without them there is no filter. */
  filterPanelConfig?: FilterItem[]
  /** The filter offers no configured fields. */
  isInspection?: boolean

  /** Without options there is nothing to sort by. */
  sortList?: SortOption[]
  /** Where the chosen sort is kept for the next visit. */
  sortStorage?: string

  tabs?: ListTab[]
  /** The key of the current tab, the first one unless the page says otherwise. */
  tabType?: ListTab['key']
  /** The operation that answers the counts of the tabs. */
  requestTabFun?: (condition: any) => Promise<{ data: Counts }>

  /** How many there are stands above the rows. */
  showTotal?: boolean
  /** Where the add button leads, or what it does; without either there is none. */
  addUrl?: string
  addFunction?: () => void
}

/** What a page may read and change of the list it has placed. Rows may be spliced out of `dataList`. */
export interface ListHandle<R = any> {
  readonly dataList: ListRow<R>[]
  /** What the filter asks for: nothing beside it that asks for the same shows as chosen. */
  readonly filtered: Condition
  /** The filter has the last word on what is asked for, but not over what a person taps after it: it forgets these keys. */
  overrule: (...keys: string[]) => void
  /** From the first page again. */
  onRefresh: () => void
  /** Asks for the counts of the tabs alone. */
  countTabs: () => void
  /** Empties search, filter and sort, and loads anew. */
  clear: () => void
}
