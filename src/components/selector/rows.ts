import { Enums } from '@/enums'
import { toDecimal } from '@/utils/decimal'
import type { Numeric } from '@/utils/decimal'
import { read } from '@/utils/storage'

type Row = Record<string, any>

export interface Tag { text: string, color?: string }

/** A label, its value and a tag beside them; or how far something is. */
export type Line = [label: string, value: unknown, tag?: Tag] | { label: string, progress: [percent: number, done: string, total: string] }

/** What a card shows of a record. */
export interface RecordLines {
  title?: string
  tags?: Tag[]
  lines: Line[]
  picture?: string
  /** Stands in when the picture cannot be loaded. */
  spare?: string
}

export const disabledTag = { text: '禁用', color: Enums.TAG_COLOR.RED.v }

/** Some records say so with a boolean, others with 1 and 2; most that say nothing are in use. */
export const isDisabled = ({ is_enable }: Row) => [false, 0, 2].includes(is_enable)

export const orNone = (value: unknown) => String(value || Enums.EMPTY_TEXT)

/** Whether lists of records that can be disabled answer those, too. */
export const disabledToo = (isInDel?: boolean) => isInDel ? Enums.BOOL.YES.v : Enums.BOOL.NO.v

export const usesWeCom = () => Boolean(read('permanent_code'))

/** The texts that are there, in one line. */
export const joined = (parts: unknown[], separator = ' / ') => parts.filter(Boolean).join(separator)

const guarantees: Record<number, RecordLines['tags']> = {
  [Enums.GUARANTEE.IN_GUARANTEE.v]: [{ text: Enums.GUARANTEE.IN_GUARANTEE.name, color: Enums.TAG_COLOR.GREEN.v }],
  [Enums.GUARANTEE.OUT_GUARANTEE.v]: [{ text: Enums.GUARANTEE.OUT_GUARANTEE.name, color: Enums.TAG_COLOR.RED.v }],
}

export const guaranteeTags = ({ in_guarantee }: Row) => guarantees[in_guarantee]

/** A percentage cut down to a whole number; it may exceed 100. */
export function wholePercent(done: Numeric, total: Numeric) {
  const [part, whole] = [done, total].map(toDecimal)
  return part.gt(0) && whole.gt(0) ? part.times(100).div(whole).floor().toNumber() : 0
}
