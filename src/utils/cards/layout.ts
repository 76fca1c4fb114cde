import type { CardColumn, CardLine } from '@/types/card'
import type { FieldDefinition } from '@/types/common'
import { getReceiptItems } from './engine'

/** A column in the saved card layout. */
export interface SavedColumn {
  cardIndex?: string
  dataIndex: string
  selected?: boolean
  isExtField?: boolean
}

function createFieldColumn({ label, name, type }: FieldDefinition): CardColumn {
  return { title: label, dataIndex: name, cardIndex: name, type, default: false }
}

/**
 * Selects and sorts the columns as in the layout. Columns that the layout doesn't contain come last, and are only shown
 * if their `default` is true.
 */
function applyLayout(columns: CardColumn[], layout: SavedColumn[]) {
  const order: { dataIndex: string }[] = [...layout]
  const selectedColumns = columns.map((column) => {
    const index = layout.findIndex(({ cardIndex, dataIndex }) => (cardIndex || dataIndex) === column.cardIndex)
    // Replaces the saved entry, because its `dataIndex` may be outdated.
    order[index < 0 ? order.length : index] = column
    return { ...column, selected: Boolean(index < 0 ? column.default : layout[index].selected) }
  })
  const getPosition = ({ dataIndex }: CardColumn) => order.findIndex(entry => entry.dataIndex === dataIndex)
  return selectedColumns.sort((a, b) => getPosition(a) - getPosition(b))
}

export interface CardLayout {
  fields?: FieldDefinition[]
  saved?: SavedColumn[]
  /** Columns that the filter view hides. Ignored if the cards fall back to the default columns. */
  hidden?: { cardIndex: string }[]
  terms?: Record<string, string>
}

/**
 * Returns the card lines of each row. Shows the default columns if there is no saved layout, or if it leaves no column
 * to show.
 */
export function createCardLines(
  rows: Record<string, any>[],
  columns: CardColumn[],
  { fields = [], saved, hidden = [], terms }: CardLayout,
): CardLine[][] {
  let cards: CardLine[][] = []
  if (saved) {
    const current = saved.filter(({ isExtField, dataIndex }) => !isExtField || fields.some(({ name }) => name === dataIndex))
    const layoutColumns = applyLayout([...columns, ...fields.map(createFieldColumn)], current)
      .filter(({ cardIndex }) => !hidden.some(column => column.cardIndex === cardIndex))
    cards = getReceiptItems(rows, layoutColumns, terms)
  }
  if (!cards.length)
    cards = getReceiptItems(rows, columns.map(column => ({ ...column, selected: column.default })), terms)
  return rows.map((_, index) => cards[index] ?? [])
}
