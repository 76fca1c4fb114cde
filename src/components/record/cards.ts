/** What stands on top of a record's card. */
export interface CardHead {
  title?: string
  tags: { name: string, color?: string | number }[]
}

/** The states of a record by the keys that hold them: "status" has its word in `status_name` and its colour in `status_tag_class`. */
export function stateTags(row: Record<string, any>, ...states: string[]): CardHead['tags'] {
  return states
    .map(state => ({ name: row[`${state}_name`], color: row[`${state}_tag_class`] }))
    .filter(({ name }) => name)
}
