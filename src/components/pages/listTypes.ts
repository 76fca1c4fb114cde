import type { Condition, FilterItem } from '@/components/filterPanel/types'
import type { RecordKind } from '@/state/changes'
import type { CardColumn, CardLine } from '@/types/card'
import type { RightsTree } from '@/types/user'

export interface SortOption {
  id: number
  name: string
  /** Lit as ascending or as descending; at most one option of a list is. */
  top?: boolean
  down?: boolean
}

/** Empty, or the one option by which a list is sorted. */
export type SortChoice = { id: number, sort: 'ascend' | 'descend' }[]

export type ListRow<R> = R & { receiptItem?: CardLine[] }

/** What a page may read and change of the list it has placed. Rows may be spliced out of `dataList`. */
export interface ListHandle<R = any> {
  readonly dataList: ListRow<R>[]
  /** What the filter asks for; a page may add keys of its own. */
  searchData: Condition
  sortData: SortChoice
  /** The module of the configured fields and of the saved filter choice, and that of the saved card layout. */
  moduleName: string
  cardModuleName: string
  filterPanelVisible: boolean
  sortShow: boolean
  onRefresh: () => void
  loadFieldsData: (then?: () => void) => void
  /** Rebuilds the filter from the page's items. */
  getFieldListOptions: () => void
}

export interface ListRequest {
  me: ListHandle
  data: any
}

export interface ListProps<R> {
  requestFun: (request: ListRequest) => Promise<{ data: R[], count?: number }>
  /** Empty where the page draws cards of its own. */
  itemColumns: CardColumn[]
  filterModuleName: string
  /** When the list shows again, rows of this kind that were deleted meanwhile are gone, and changed ones are new. */
  kind?: RecordKind
  pageTitle?: string
  searchPlaceholder?: string
  /** The modules whose configured fields are offered together. */
  listModuleNameList?: string[]
  /** Where it is not `filterModuleName`. */
  cardListModuleName?: string
  filterPanelConfig?: FilterItem[]
  /** The counts of the page's tabs, which come back as `tabNum`. */
  requestTabFun?: (request: ListRequest) => Promise<{ data: unknown }>
  /** Adds to each question. The list is handed over because the page's own reference to it comes later. */
  handleMakeCondition?: (condition: Condition, list: ListHandle) => Condition
  /** Prepares the rows of each answer. */
  handleLoadSuccess?: (rows: R[]) => R[]
  /** Where the add button leads, unless there is an `addFunction`. */
  addUrl?: string
  addFunction?: () => void
  hideAddButton?: boolean
  hideListTop?: boolean
  hideScreenBtn?: boolean
  showTotal?: boolean
  showSortBtn?: boolean
  defSortList?: SortOption[]
  /** The storage key of the chosen sort; the page hands what it holds in again as `tempData`. */
  sortStorage?: string
  tempData?: SortChoice
  tabType?: string
  /** The rights tree, where cards may show wages. */
  role?: RightsTree | null
  /** The rows get no card lines. */
  isMall?: boolean
  /** The filter offers no configured fields. */
  isInspection?: boolean
  /** Set by the page to clear search, filter and sort at once. */
  isClear?: boolean
  filterViewColumns?: { cardIndex: string }[]
  customBackgroundHeight?: string
}
