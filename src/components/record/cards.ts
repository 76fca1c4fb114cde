import type { UserReference } from '@/types/user'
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
  /** User whose avatar and name are shown next to the lines. */
  user?: UserReference | null
  actions?: RecordAction[]
}

/**
 * Returns the tags for the statuses of a record. For example, "status" uses the text in `status_name` and the color in
 * `status_tag_class`.
 */
export function getStatusTags(row: Record<string, any>, ...statusKeys: string[]): CardHead['tags'] {
  return statusKeys
    .map(key => ({ name: row[`${key}_name`], color: row[`${key}_tag_class`] }))
    .filter(({ name }) => name)
}
