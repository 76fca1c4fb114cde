import { Enums } from '@/enums'
import type { UserReference } from '@/types/user'
import type { Row } from './selectorTypes'

export interface Tag { text: string, color?: string }

/** Line of a card: a label with a value and an optional tag, with a progress bar, or with the name of a user. */
export type Line = [label: string, value: unknown, tag?: Tag]
  | { label: string, progress: [percent: number, done: string, total: string] }
  | { label: string, user: UserReference | null | undefined }

/** Content of a record's card in a selector. */
export interface RecordLines {
  title?: string
  tags?: Tag[]
  lines: Line[]
  image?: string
  /** Image to show if `image` fails to load. */
  fallbackImage?: string
  /** If set, the first one replaces `image`. A tap on it shows all of them instead of selecting the record. */
  images?: string[]
}

export const disabledTag = { text: '禁用', color: Enums.TAG_COLOR.RED.v }

export const textOrNone = (value: unknown) => String(value || Enums.EMPTY_TEXT)

/** Creates a `rowsOf` function that adds the fields returned by `getFields` to each row. */
export const addFields = (getFields: (row: Row) => Row) => (data: Row[]) => data.map(row => ({ ...row, ...getFields(row) }))

/** Returns the value of the parameter `contains_disabled`. */
export const getContainsDisabled = (isInDel?: boolean) => isInDel ? Enums.BOOL.YES.v : Enums.BOOL.NO.v

/** Joins the parts that aren't empty. */
export const joinNonEmpty = (parts: unknown[], separator = ' / ') => parts.filter(Boolean).join(separator)

const tagsByGuarantee: Record<number, RecordLines['tags']> = {
  [Enums.GUARANTEE.IN_GUARANTEE.v]: [{ text: Enums.GUARANTEE.IN_GUARANTEE.name, color: Enums.TAG_COLOR.GREEN.v }],
  [Enums.GUARANTEE.OUT_GUARANTEE.v]: [{ text: Enums.GUARANTEE.OUT_GUARANTEE.name, color: Enums.TAG_COLOR.RED.v }],
}

export const getGuaranteeTags = ({ in_guarantee }: Row) => tagsByGuarantee[in_guarantee]
