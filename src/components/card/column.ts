import type { CardColumn, ColumnType } from '@/types/card'

/** A column of the cards of a list; without `isDefault` it is there for whoever lays the cards out anew. */
export const column = (title: string, dataIndex: string, type: ColumnType = 'txt', isDefault = true, more?: Partial<CardColumn>): CardColumn => ({ cardIndex: dataIndex, title, dataIndex, type, default: isDefault, ...more })
