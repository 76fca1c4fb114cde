import { checkDeleteBack } from '@/state/flags'

/** For a list that shows again: takes out the record that the page above it has deleted. */
export function dropDeletedRow(rows: { id?: number | string }[] = []) {
  const deleted = Number.parseInt(String(checkDeleteBack()))
  const at = deleted ? rows.findIndex(({ id }) => Number.parseInt(String(id)) === deleted) : -1
  if (at >= 0)
    rows.splice(at, 1)
}
