import type { CardColumn, ColumnType } from '@/types/card'

/** Creates a card column. If `isDefault` is false, cards only show it if the saved layout selects it. */
export const column = (title: string, dataIndex: string, type: ColumnType = 'txt', isDefault = true, more?: Partial<CardColumn>): CardColumn => ({ cardIndex: dataIndex, title, dataIndex, type, default: isDefault, ...more })
