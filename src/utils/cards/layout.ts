import type { CardColumn, CardLine } from '@/types/card'
import type { FieldDefinition } from '@/types/common'
import { getReceiptItems } from './engine'

/** A column in the card layout that an administrator has saved. */
export interface SavedColumn {
  cardIndex?: string
  dataIndex: string
  selected?: boolean
  isExtField?: boolean
}

function fieldColumn({ label, name, type }: FieldDefinition): CardColumn {
  return { title: label, dataIndex: name, cardIndex: name, type, default: false }
}

/**
 * Selects and sorts the columns as in the layout. Columns that are missing there come last, and are shown if they are
 * by default.
 */
function arrangeColumns(columns: CardColumn[], layout: SavedColumn[]) {
  const order: { dataIndex: string }[] = [...layout]
  const chosen = columns.map((column) => {
    const at = layout.findIndex(({ cardIndex, dataIndex }) => (cardIndex || dataIndex) === column.cardIndex)
    order[at < 0 ? order.length : at] = column
    return { ...column, selected: Boolean(at < 0 ? column.default : layout[at].selected) }
  })
  const place = ({ dataIndex }: CardColumn) => order.findIndex(entry => entry.dataIndex === dataIndex)
  return chosen.sort((a, b) => place(a) - place(b))
}

export interface CardLayout {
  fields?: FieldDefinition[]
  /** If there is no saved layout, the page's default columns are shown and `hidden` is ignored. */
  saved?: SavedColumn[]
  hidden?: { cardIndex: string }[]
  terms?: Record<string, string>
}

/** Returns the card lines of each row. If no column of the layout remains, the default columns are shown. */
export function makeCards(rows: Record<string, any>[], columns: CardColumn[], { fields = [], saved, hidden = [], terms }: CardLayout): CardLine[][] {
  let cards: CardLine[][] = []
  if (saved) {
    const current = saved.filter(({ isExtField, dataIndex }) => !isExtField || fields.some(({ name }) => name === dataIndex))
    const shown = arrangeColumns([...columns, ...fields.map(fieldColumn)], current)
      .filter(({ cardIndex }) => !hidden.some(column => column.cardIndex === cardIndex))
    cards = getReceiptItems(rows, shown, terms)
  }
  if (!cards.length)
    cards = getReceiptItems(rows, columns.map(column => ({ ...column, selected: column.default })), terms)
  return rows.map((_, at) => cards[at] ?? [])
}
