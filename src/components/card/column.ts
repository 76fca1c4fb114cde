import type { CardColumn } from '@/types/card'

/** A column of the cards of a list; without `isDefault` it is there for whoever lays the cards out anew. */
export const column = (title: string, dataIndex: string, type: string, isDefault = true, more?: Partial<CardColumn>): CardColumn => ({ cardIndex: dataIndex, title, dataIndex, type, default: isDefault, ...more })

/** The same with its title in a second place, for whoever lays the cards out. */
export const worded = (title: string, dataIndex: string, type = 'txt', isDefault = true, more?: Partial<CardColumn>) => column(title, dataIndex, type, isDefault, { appTitle: title, ...more })
