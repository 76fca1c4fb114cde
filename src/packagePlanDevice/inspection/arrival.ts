import { displayName } from '@/components/workChat/names'
import type { InspectionRecord } from '@/types/inspection'
import type { ResponseEnvelope } from '@/utils/request'
import { read } from '@/host/storage'
import { isRecorded } from './sheet'
import type { SheetDraft } from './sheet'

/**
 * The record that an earlier attempt has made of a sheet. `since` is when that one was opened, if nobody knows whether it
 * has arrived: what this person has recorded last since then may be it. What was corrected meanwhile has not arrived.
 */
export async function findArrived(records: () => Promise<ResponseEnvelope<InspectionRecord[]>>, since: string | undefined, sheet: SheetDraft) {
  if (!since)
    return
  const { data } = await records().catch((reason) => {
    // Whoever may not see the records can send all the same.
    if (reason?.success === false)
      return { data: [] }
    throw reason
  })
  const own = data.filter(({ user, created_at = '' }) => displayName(user) === displayName(read('user')) && created_at >= since)
  const last = own.sort((a, b) => b.id - a.id)[0]
  return last && isRecorded(sheet, last) ? last : undefined
}
