import type { CardColumn, ColumnType } from '@/types/card'

/** Creates a card column. If `isDefault` is false, cards only show it if the saved layout selects it. */
export function column(
  title: string,
  dataIndex: string,
  type: ColumnType = 'txt',
  isDefault = true,
  more?: Partial<CardColumn>,
): CardColumn {
  return { cardIndex: dataIndex, title, dataIndex, type, default: isDefault, ...more }
}
