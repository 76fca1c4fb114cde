import type { FieldType } from './common'

/** How a card draws a value: see `viewLine`. */
type LineType
  = | 'txt' | 'txt-ellipsis' | 'local' | 'enums_txt'
    | 'tag' | 'tags' | 'tags_local' | 'enums_tag' | 'enums_tag_local'
    | 'phone' | 'txt-phone-array' | 'express_number' | 'location' | 'order_number' | 'look' | 'lookAttach'
    | 'user' | 'user_local' | 'userArr' | 'userChildArr' | 'department'
    | 'attachments' | 'enums_attachments' | 'banner' | 'image_local' | 'craft_list' | 'progress' | 'plan_num'

/** What becomes a text before it is drawn. */
export type DisplayType = LineType | 'number' | 'dateTime' | 'local_money' | 'txt_array' | 'expand-txt'

export type ColumnType = FieldType | DisplayType | 'new_work_order'

/** What a card can show of a record. Pages declare their columns; extension fields and saved layouts add to them. */
export interface CardColumn {
  /** The label; for types containing "local" a term key, or two parts joined by "&&". */
  title: string
  /** A key of the row, a path of up to four keys ("customer.name"), or keys joined by "," for a list of numbers. */
  dataIndex: string
  type: ColumnType
  /** The column's identity in saved layouts. */
  cardIndex?: string
  /** Shown unless a saved layout decides. */
  default?: boolean
  selected?: boolean
  appTitle?: string
  /** Where the second value stands, or what to read from each element of a list. */
  childIndex?: string
  childType?: string
  /** The group whose member names the value, also with a member behind it: "SCENE_TYPE.SCENE". */
  enumsIndex?: string
  /** The key of the row that holds the colour of the tag. */
  colorIndex?: string
  /** A "new_work_order" column of the page's own, never replaced. */
  fixedColumn?: boolean
  /** The work-order attribute for which a "new_work_order" column stands. */
  dataKey?: string
  objIndex?: string
  formIndex?: string
  filterViewIndex?: string
}

/** One line of a card: the display type decides how the value is drawn. */
export interface CardLine {
  label?: string
  value: any
  type: string
  tag_color?: string | number
  children?: { label: string, value: any, type?: string }
  /** On a card that can be tapped the label is left out. */
  label_no_value?: boolean
}
