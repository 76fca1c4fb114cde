import { followChanges } from '@/state/changes'
import type { RecordKind } from '@/state/changes'
import { onNews } from './onNews'
import type { usePagedList } from './usePagedList'

type ShownRows = Pick<ReturnType<typeof usePagedList<any, any>>, 'rows' | 'renew'>

/**
 * Keeps a list true to what other pages do to records of this kind: deleted rows are gone and
 * changed ones are new. `recount` runs when something was only deleted, which asks for no rows.
 */
export function useFreshRows(kind: RecordKind, { rows, renew }: ShownRows, recount?: () => void) {
  const { checkDeleteBack, catchUp } = followChanges(kind)
  onNews(() => {
    const deleted = new Set(checkDeleteBack().map(String))
    for (let at = rows.length - 1; at >= 0; at--) {
      if (deleted.has(String(rows[at].id)))
        rows.splice(at, 1)
    }
    if (!catchUp(renew) && deleted.size)
      recount?.()
  })
}
