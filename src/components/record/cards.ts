import type { PersonName } from '@/types/user'
import type { RecordAction } from './actions'

/** What stands on a record's card besides its lines. */
export interface CardHead {
  title?: string
  tags: { name: string, color?: string | number }[]
  /** A tap on the title opens the record that it names: a route with a query, and the id that ends it. */
  titleUrl?: string
  titleId?: number
  /** A number before the title. */
  order?: number
  /** Whose picture stands beside the lines. */
  person?: PersonName | null
  /** What can be done next with the record. */
  actions?: RecordAction[]
}

/** The states of a record by the keys that hold them: "status" has its word in `status_name` and its colour in `status_tag_class`. */
export function stateTags(row: Record<string, any>, ...states: string[]): CardHead['tags'] {
  return states
    .map(state => ({ name: row[`${state}_name`], color: row[`${state}_tag_class`] }))
    .filter(({ name }) => name)
}
