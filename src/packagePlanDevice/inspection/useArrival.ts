import dayjs from 'dayjs'
import type { Ref } from 'vue'
import { displayName } from '@/components/workChat/names'
import type { InspectionRecord } from '@/types/inspection'
import { SentAway } from '@/utils/request'
import type { ResponseEnvelope } from '@/utils/request'
import { read } from '@/utils/storage'
import { isRecorded } from './sheet'
import type { SheetDraft } from './sheet'

/** The backend has answered, and stored nothing. */
const isRefusal = (reason: any) => reason instanceof SentAway || reason?.success === false

/**
 * The line may break after the backend has stored a sheet and before it has said so. `unanswered` is when such a sheet
 * was opened: what this person has recorded last since then may be it. The draft remembers it.
 */
export function useArrival(records: () => Promise<ResponseEnvelope<InspectionRecord[]>>, unanswered: Ref<string | undefined>) {
  // The phone's clock may be ahead of the backend's.
  const opened = dayjs().subtract(5, 'minute').format('YYYY-MM-DD HH:mm:ss')

  return {
    /** The record that an earlier attempt has made of the sheet. What was corrected since then has not arrived. */
    async find(sheet: () => SheetDraft) {
      const since = unanswered.value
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
      return last && isRecorded(sheet(), last) ? last : undefined
    },
    send<T>(add: () => Promise<T>) {
      return add().catch((reason) => {
        if (!isRefusal(reason))
          unanswered.value ??= opened
        throw reason
      })
    },
  }
}
