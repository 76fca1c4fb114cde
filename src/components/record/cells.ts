import type { UserReference } from '@/types/user'

/** Field of a record with its label. */
export interface CellLine {
  label: string
  value?: string | number | null
  /** One or more users whose names to show. If they have no names, `value` is shown. */
  user?: UserReference | UserReference[] | null
  /** Code from `TAG_COLOR`. Shows the value as a tag in this color. */
  tag?: string | number
  /** Hex color, such as "#00a579". Shows the value as a tag in this color. */
  color?: string
  /** Called when the user taps the value. If set, the value is shown in the main color. */
  tap?: () => void
}

export const removeSeconds = (time?: string | null) => time?.slice(0, 16)
