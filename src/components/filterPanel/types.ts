import type { Code } from '@/enums'

export type FilterType = Code<'LIST_FILTER_TYPE'>

/**
 * One condition of a filter sheet. The page keeps its items in a `ref` of its own: the sheet writes what the
 * person chooses into them, and the page may fill `options` or set `value` and `default` in place at any time.
 */
export interface FilterItem {
  /** Terms and words joined by "&&" ("customer.name&&标签"); `placeholder` is read alike. */
  title: string
  /** Unique in the list, and for most types the key in the request. */
  dataIndex: string
  type: FilterType
  /** Shown in the sheet unless the person has chosen otherwise; only shown items count. */
  default?: boolean
  /** The key under which a person's choice of visible conditions is saved. */
  searchKey?: string
  value?: any
  placeholder?: string
  inputType?: 'text' | 'number' | 'digit'
  /** What can be chosen: {value, text}, {id, name} or {the_key, the_value} by type, or a tree. Of a chosen record, that record. Presets of dates may name a `period`. */
  options?: any
  /** Answers what the backend knows of the item, such as its options. The sheet asks when it opens, until it has an answer. */
  load?: () => Promise<Partial<FilterItem>>
  isLoading?: boolean
  /** What can be ticked; the value is the list of ticked ids. */
  checkData?: { id: number | string, text: string }[]
  /** The request keys of a range. */
  startK?: string
  endK?: string
  startTime?: string
  endTime?: string
  /** The range of an item that offers presets and dates. */
  content?: string
  /** The names of a node's fields in a tree. */
  categoryFieldNames?: { label: string, value: string, children: string }
  /** The chosen path in a tree. */
  categorySelect?: (number | string)[] | null
  viewId?: string
  /** The module of a configured field. */
  filter_module_name?: string
  /** The `dataIndex` of the item whose options follow from this one: `inWareType` for 1, `outWareType` for 2. */
  associatedItem?: string
  isAssociated?: boolean
  inWareType?: any[]
  outWareType?: any[]
  /** A reset puts 1 instead of nothing. */
  is_supplier_enabled?: unknown
  /** Handed back with the condition while this range is set. */
  isRest?: string
  /** Of an association field: JSON text that names its module. */
  data?: string
}

export type Condition = Record<string, unknown>
