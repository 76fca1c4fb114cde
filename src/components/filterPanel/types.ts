import type { Code } from '@/enums'

export type FilterType = Code<'LIST_FILTER_TYPE'>

/**
 * Item of a filter sheet. The sheet writes the user's input into it, so the page has to keep its items in a `ref`. The
 * page can set `options`, `value` and `default` at any time.
 */
export interface FilterItem {
  /** Terms and text, separated by "&&", for example "customer.name&&标签". `placeholder` has the same format. */
  title: string
  /** Unique within the sheet. For most types, also the name of the request parameter. */
  dataIndex: string
  type: FilterType
  /**
   * Whether an item of the page is visible by default. Extension fields always are. Hidden items don't filter the list,
   * see `activeItems` for an exception.
   */
  default?: boolean
  /** Identifies the item in the saved choice of visible items. "createDate" is the creation date, see `presetTypes`. */
  searchKey?: string
  value?: any
  placeholder?: string
  inputType?: 'text' | 'number' | 'digit'
  /**
   * Options as {value, text}, {id, name}, {the_key, the_value} or a tree, depending on the type. For types with a
   * selector, the selected record or records. Date presets can have a `period`.
   */
  options?: any
  /** Loads properties of the item, such as its options. Called each time the sheet opens, until it succeeds. */
  load?: () => Promise<Partial<FilterItem>>
  isLoading?: boolean
  /** Options of a checkbox item. Its value is an array of the selected IDs. */
  checkData?: { id: number | string, text: string }[]
  /** Names of the request parameters for the start and the end of a range. */
  startK?: string
  endK?: string
  /** Selected range of dates or times. */
  startTime?: string
  endTime?: string
  /** Text of the selected range, for items with date presets. */
  content?: string
  /** Keys of the label, the value and the children in the nodes of a tree. */
  categoryFieldNames?: { label: string, value: string, children: string }
  /** Selected path in a tree. */
  categorySelect?: (number | string)[] | null
  /** If this is "fault-special", the list is filtered by the whole path in a tree instead of its last node. */
  viewId?: string
  /** Module of an extension field or of the records in the list. "report_work_record" adds times to date presets. */
  filter_module_name?: string
  /** `dataIndex` of the item that depends on this one. */
  associatedItem?: string
  /**
   * Whether this item depends on another one. If the other item's value is 1, this item has the options `inWareType`,
   * if it is 2, `outWareType`, and if it is 3, none.
   */
  isAssociated?: boolean
  inWareType?: any[]
  outWareType?: any[]
  /** If set, a reset sets the value to 1 instead of clearing it. */
  is_supplier_enabled?: unknown
  /** Emitted as `searchKey` on submit while this range has a value. */
  isRest?: string
  /** JSON string with the module of the linked records, for fields that link records. */
  data?: string
}

/** Request parameters that filter a list. */
export type Condition = Record<string, unknown>
