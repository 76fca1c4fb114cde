import type { CardColumn, ColumnType } from '@/types/card'

/**
 * Creates a column for the cards of a list. If `isDefault` is false, it is only shown if a saved layout contains it.
 */
export const column = (title: string, dataIndex: string, type: ColumnType = 'txt', isDefault = true, more?: Partial<CardColumn>): CardColumn => ({ cardIndex: dataIndex, title, dataIndex, type, default: isDefault, ...more })
