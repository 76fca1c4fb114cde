import { Enums } from '@/enums'
import type { PersonName } from '@/types/user'

type Row = Record<string, any>

export interface Tag { text: string, color?: string }

/** A label, its value and a tag beside them; how far something is; or a person, whose name the host may draw. */
export type Line = [label: string, value: unknown, tag?: Tag]
  | { label: string, progress: [percent: number, done: string, total: string] }
  | { label: string, user: PersonName | null | undefined }

/** What a card shows of a record. */
export interface RecordLines {
  title?: string
  tags?: Tag[]
  lines: Line[]
  picture?: string
  /** Stands in when the picture cannot be loaded. */
  spare?: string
  /** Shown large at a tap on the picture, which then chooses nothing. */
  album?: string[]
}

export const disabledTag = { text: '禁用', color: Enums.TAG_COLOR.RED.v }

export const orNone = (value: unknown) => String(value || Enums.EMPTY_TEXT)

/** Takes over the records of an answer with what the page works out of each. */
export const prepared = (change: (row: Row) => Row) => (data: Row[]) => data.map(row => ({ ...row, ...change(row) }))

/** Whether lists of records that can be disabled answer those, too. */
export const disabledToo = (isInDel?: boolean) => isInDel ? Enums.BOOL.YES.v : Enums.BOOL.NO.v

/** The texts that are there, in one line. */
export const joined = (parts: unknown[], separator = ' / ') => parts.filter(Boolean).join(separator)

const guarantees: Record<number, RecordLines['tags']> = {
  [Enums.GUARANTEE.IN_GUARANTEE.v]: [{ text: Enums.GUARANTEE.IN_GUARANTEE.name, color: Enums.TAG_COLOR.GREEN.v }],
  [Enums.GUARANTEE.OUT_GUARANTEE.v]: [{ text: Enums.GUARANTEE.OUT_GUARANTEE.name, color: Enums.TAG_COLOR.RED.v }],
}

export const guaranteeTags = ({ in_guarantee }: Row) => guarantees[in_guarantee]
