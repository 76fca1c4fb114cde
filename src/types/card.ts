import type { FieldType } from './common'

/** How `toLineView` renders a value. */
type LineType
  = | 'txt' | 'txt-ellipsis' | 'local' | 'enums_txt'
    | 'tag' | 'tags' | 'tags_local' | 'enums_tag' | 'enums_tag_local'
    | 'phone' | 'txt-phone-array' | 'express_number' | 'location' | 'order_number' | 'look' | 'lookAttach'
    | 'user' | 'user_local' | 'userArr' | 'userChildArr' | 'department'
    | 'attachments' | 'enums_attachments' | 'banner' | 'image_local' | 'craft_list' | 'progress' | 'plan_num'

/** How a card displays a value: a `LineType`, or a type that `getReceiptItems` converts to a text first. */
export type DisplayType = LineType | 'number' | 'dateTime' | 'local_money' | 'txt_array' | 'expand-txt'

export type ColumnType = FieldType | DisplayType | 'new_work_order'

/** A value that a card can show. Pages define their columns, and each extension field adds one. */
export interface CardColumn {
  /**
   * Label. If the type contains "local": the key of a term, or two parts joined by "&&", each the key of a term or a
   * text.
   */
  title: string
  /**
   * Key of the value in the row. Also a path with up to four keys ("customer.name"), or keys joined by "," for a list
   * of numbers.
   */
  dataIndex: string
  type: ColumnType
  /** Identifies the column in saved layouts. */
  cardIndex?: string
  /** Whether the column is shown if no saved layout contains it. */
  default?: boolean
  /** Whether the column is shown, according to the saved layout or `default`. */
  selected?: boolean
  appTitle?: string
  /** Key of the second value, or, for lists, the key to read from each element. */
  childIndex?: string
  /** Type of the second value. */
  childType?: string
  /** Group in `src/enums` that contains the name of the value. Anything after a "." is ignored. */
  enumsIndex?: string
  /** Key of the tag's color in the row. */
  colorIndex?: string
  /**
   * Keeps a "new_work_order" column as the page has defined it. Default: it is replaced by the column for `dataKey`.
   */
  fixedColumn?: boolean
  /** Key in `workOrderColumns`, for "new_work_order" columns. */
  dataKey?: string
  objIndex?: string
  formIndex?: string
  /** Identifies the column in saved list views. */
  filterViewIndex?: string
}

/** A line of a card. `type` is a `LineType`. */
export interface CardLine {
  label?: string
  value: any
  type: string
  tag_color?: string | number
  children?: { label: string, value: any, type?: string }
  /** Omits the label on cards with `isItemClick`. */
  label_no_value?: boolean
}
