import { checkDeleteBack } from '@/state/changes'
import type { RecordKind } from '@/state/changes'
import { createReloader, onShowOrChange } from './onShowOrChange'
import type { usePagedList } from './usePagedList'

type ShownRows = Pick<ReturnType<typeof usePagedList<any, any>>, 'rows' | 'refetch'>

/**
 * Keeps a list in sync with changes that other pages make to records of this kind, and to customers, whose names many
 * lists show. Removes deleted rows, and reloads after other changes. If it doesn't reload after a deletion, `recount`
 * runs, for example to update the numbers on tabs.
 */
export function useListSync(kind: RecordKind, { rows, refetch }: ShownRows, recount?: () => void) {
  const reloadIfChanged = createReloader(refetch, kind, 'customer')
  onShowOrChange((newChanges) => {
    const deleted = new Set(checkDeleteBack(newChanges, kind).map(String))
    for (let index = rows.length - 1; index >= 0; index--) {
      if (deleted.has(String(rows[index].id)))
        rows.splice(index, 1)
    }
    if (!reloadIfChanged(newChanges) && deleted.size)
      recount?.()
  })
}
