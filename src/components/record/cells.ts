import type { PersonName } from '@/types/user'

/** One fact of a record. */
export interface CellLine {
  label: string
  value?: string | number | null
  /** One person or several; the value serves where they have no names. */
  user?: PersonName | PersonName[] | null
  /** Shows the value as a tag: a `TAG_COLOR` code. */
  tag?: string | number
  /** Shows the value as a tag of this colour, "#" and six digits. */
  color?: string
  /** What a tap on the value does; it is green then. */
  tap?: () => void
}

/** Date, hour and minute of a time that the backend sent. */
export const toMinute = (time?: string | null) => time?.slice(0, 16)
