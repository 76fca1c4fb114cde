import { Enums, getName } from '@/enums'
import type { CardColumn, CardLine, DisplayType } from '@/types/card'
import type { FieldType } from '@/types/common'
import { parseFloatBySystem } from '../number'
import { workOrderColumns } from './workOrderColumns'

type Row = Record<string, any>
type Terms = Record<string, string>

const displayTypes: Record<FieldType, DisplayType> = {
  text_ipt: 'txt',
  multi_text_ipt: 'txt',
  selector: 'txt',
  multi_selector: 'txt',
  date: 'txt',
  email: 'txt',
  formula: 'txt',
  association_object: 'txt',
  association_attr: 'txt',
  banner: 'banner',
  express_number: 'express_number',
  location: 'location',
  num_ipt: 'number',
  datetime: 'dateTime',
  mobile: 'phone',
  file: 'attachments',
  shot: 'attachments',
  sign: 'attachments',
}

/** Converts the type of an extension field to a display type. Other types are returned unchanged. */
export const getItemType = (type: string) => type in displayTypes ? displayTypes[type as FieldType] : type

/** Returns the column for an attribute of a work order. `type` is only used for unknown attributes. */
export function getNewWorkOrderItem(key: string, title: string, type: string): CardColumn {
  const { displayType, ...columnSettings } = workOrderColumns[key] ?? { type }
  return { cardIndex: key, dataIndex: key, title, type: 'txt', default: false, ...columnSettings }
}

/** Returns how a card renders an attribute of a work order. */
export function getNewWorkOrderType(key: string) {
  const { displayType, type = 'txt' } = workOrderColumns[key] ?? {}
  return displayType ?? type
}

const emptyText = Enums.EMPTY_TEXT
const cutDecimals = (value: any) => parseFloatBySystem(value, 8)
const toArray = (value: unknown): any[] => Array.isArray(value) ? value : []

/** Returns the value at the end of a path, or "" if an object on the path is missing. */
function getByPath(row: Row, keys: string[]) {
  let value: any = row
  for (const key of keys) {
    if (value === undefined || value === null)
      return ''
    value = value[key]
  }
  return value
}

function getValue(row: Row, path: string) {
  if (path.includes('.'))
    return path.split('.').length > 4 ? null : getByPath(row, path.split('.'))
  return path.includes(',') ? path.split(',').map(key => cutDecimals(row[key])) : row[path]
}

/** Returns the value of a line, and its type if it differs from `type`. */
function formatValue(row: Row, column: CardColumn, type: string): Pick<CardLine, 'value' | 'children'> & { type?: string } {
  const { type: columnType, childIndex = '' } = column
  const value = getValue(row, column.dataIndex)
  const toText = (value: unknown) => ({ value, type: 'txt' })

  if (type.includes('enums_'))
    return { value: /_tag|_txt/.test(type) ? getName(column.enumsIndex ?? '', value) ?? '' : value || emptyText }

  switch (type) {
    case 'dateTime':
      return toText(value ? String(value).slice(0, 16) : columnType === 'datetime' ? '' : emptyText)
    case 'number':
      if (columnType === 'num_ipt')
        return toText(value ? String(cutDecimals(value)) : '')
      return toText(cutDecimals(value) || '0')
    case 'local_money':
      return toText(`${cutDecimals(value) || 0}元`)
    case 'txt_array':
      return toText(toArray(value).map(item => getByPath(item, childIndex.split('.'))).join('\n') || emptyText)
    case 'expand-txt':
      return { ...toText(value || ''), children: { label: '', value: getValue(row, childIndex), type: column.childType } }
  }
  switch (columnType) {
    case 'user':
    case 'userArr':
    case 'department':
      return { value }
    case 'userChildArr':
      return { value: toArray(value).map(item => item[childIndex]) }
    case 'text_ipt':
    case 'multi_text_ipt':
    case 'selector':
    case 'multi_selector':
    case 'date':
    case 'mobile':
    case 'email':
      return { value: value || '' }
  }
  switch (type) {
    case 'attachments':
      return { value: value || [] }
    case 'progress':
    case 'phone':
      return { value }
  }
  return { value: value || emptyText }
}

/** Returns the line of a column, or an empty object if its `selected` differs from the parameter `selected`. */
export function getItemList(
  row: Row,
  column: CardColumn,
  type: string,
  label: string | undefined,
  selected: boolean,
): CardLine | Record<string, never> {
  if (Boolean(column.selected) !== selected)
    return {}
  const line: CardLine = { label, type, ...formatValue(row, column, type) }
  if (column.type.includes('_tag'))
    line.tag_color = column.colorIndex ? row[column.colorIndex] : ''
  return line
}

function getLabel({ title, type }: CardColumn, terms?: Terms) {
  if (!terms || !type.includes('local'))
    return title
  return title.includes('&&') ? title.split('&&').slice(0, 2).map(part => terms[part] ?? part).join('') : terms[title]
}

/** Determines the type and label of a column. They are the same for all rows. */
function resolveColumn(column: CardColumn, terms?: Terms) {
  const { type, dataKey = '', title, selected, fixedColumn } = column
  if (type !== 'new_work_order' || fixedColumn)
    return { column, type: getItemType(type), label: getLabel(column, terms) }
  const displayType = getNewWorkOrderType(dataKey)
  const standardColumn = { ...getNewWorkOrderItem(dataKey, title, displayType), selected }
  return { column: standardColumn, type: displayType, label: getLabel(standardColumn, terms) }
}

/** Returns the card lines of each row, in the order of the columns. Returns an empty array if no column is selected. */
export function getReceiptItems(rows: Row[], columns: CardColumn[], terms?: Terms): CardLine[][] {
  const selectedColumns = columns.filter(({ selected }) => selected).map(column => resolveColumn(column, terms))
  return selectedColumns.length
    ? rows.map(row => selectedColumns.map(({ column, type, label }) => getItemList(row, column, type, label, true) as CardLine))
    : []
}
