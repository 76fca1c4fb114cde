import type { PersonName } from '@/types/user'
import type { RecordAction } from './actions'

/** Parts of a record card that don't come from its list columns. */
export interface CardHead {
  title?: string
  tags: { name: string, color?: string | number }[]
  /** URL to open when the user taps the title. It needs a query, because `titleId` is appended as "&id=…". */
  titleUrl?: string
  titleId?: number
  /** Number before the title. */
  order?: number
  /** User whose avatar is shown next to the lines. */
  person?: PersonName | null
  actions?: RecordAction[]
}

/**
 * Returns the tags for the statuses of a record. For example, "status" uses the text in `status_name` and the color in
 * `status_tag_class`.
 */
export function stateTags(row: Record<string, any>, ...states: string[]): CardHead['tags'] {
  return states
    .map(state => ({ name: row[`${state}_name`], color: row[`${state}_tag_class`] }))
    .filter(({ name }) => name)
}
