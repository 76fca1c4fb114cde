import type { Ref } from 'vue'
import type { InspectionRecord } from '@/types/inspection'
import { SentAway } from '@/utils/request'
import type { ResponseEnvelope } from '@/utils/request'
import { read } from '@/utils/storage'

/** The backend has answered, and stored nothing. */
const isRefusal = (reason: any) => reason instanceof SentAway || reason?.success === false

const lastId = (records: InspectionRecord[]) => Math.max(0, ...records.map(({ id }) => id))

/**
 * The line may break after the backend has stored a sheet and before it has said so. Then a new record of this person's
 * tells that the sheet has arrived. `unanswered` is the last record from before such a sending: the draft remembers it.
 */
export function useArrival(records: () => Promise<ResponseEnvelope<InspectionRecord[]>>, unanswered: Ref<number | undefined>) {
  let before: Promise<InspectionRecord[]>
  const ask = () => records().then(({ data }) => data)

  return {
    /** Asks early what there is, so that later one request is enough. */
    begin() {
      before = ask()
      before.catch(reason => console.log('未能加载已有记录', reason))
    },
    /** The record that an earlier attempt has made. As long as nobody can tell, nothing may be sent again. */
    async find() {
      const last = unanswered.value
      if (last === undefined)
        return
      before = ask()
      return (await before).find(({ id, user }) => id > last && user?.real_name === read('user')?.real_name)
    },
    async send<T>(add: () => Promise<T>) {
      // Whoever may not see the records can send all the same.
      const known = await before.catch(ask).catch(() => undefined)
      unanswered.value = known && lastId(known)
      return add().catch((reason) => {
        if (isRefusal(reason))
          unanswered.value = undefined
        throw reason
      })
    },
  }
}
