import { displayName } from '@/components/workChat/names'
import { read } from '@/host/storage'
import { dialog } from '@/state/dialog'
import type { DialogClosed } from '@/state/dialog'
import type { InspectionRecord } from '@/types/inspection'
import { backendNow, chinaTime } from '@/utils/backendTime'
import type { ResponseEnvelope } from '@/utils/request'
import { isRecorded } from './sheet'
import type { SheetDraft } from './sheet'

type Records = () => Promise<ResponseEnvelope<InspectionRecord[]>>

/**
 * The record that an earlier attempt has made of a sheet. `since` is when that one was opened, if nobody knows whether it
 * has arrived: what this person has recorded last since then may be it. What was corrected meanwhile has not arrived.
 */
async function findArrived(records: Records, since: string | undefined, sheet: SheetDraft) {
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

function asksForAnother() {
  return dialog.confirm({ title: '友情提示', content: '这份检查单与上次提交的相同，要再提交一份吗?', confirmText: '再提交一份', cancelText: '不用' }).then(() => true, (closed: DialogClosed) => {
    // Whoever only closes the question goes on with the sheet.
    if (closed.action !== 'cancel')
      throw closed
    return false
  })
}

/** A sheet may have arrived although its answer got lost. This finds out, also after a new start: the draft knows the `marks`. */
export function lostAnswer(records: Records) {
  // The phone's clock may be ahead of the backend's.
  const opened = chinaTime(backendNow() - 5 * 60_000)
  const marks: Pick<SheetDraft, 'unansweredSince' | 'toldOf'> = {}
  let before: string | undefined
  /** Two checks may say the same: whoever has read that one has arrived knows whether this is another one. */
  let isAnother = false

  return {
    marks,
    /** A draft that was dropped meanwhile, or had no room, leaves what the person has read. */
    takeOver(draft?: SheetDraft) {
      marks.unansweredSince = draft?.unansweredSince
      marks.toldOf = draft?.toldOf ?? marks.toldOf
    },
    /** The record of which nobody has been told. */
    async news(draft: SheetDraft) {
      const arrived = await findArrived(records, marks.unansweredSince, draft).catch(reason => console.log('Failed to look for submitted check sheets', reason))
      return arrived && arrived.id !== marks.toldOf ? arrived : undefined
    },
    /** The record that stands in place of a second one. */
    async instead(sheet: SheetDraft) {
      const arrived = await findArrived(records, marks.unansweredSince, sheet)
      if (!arrived || arrived.id !== marks.toldOf)
        return arrived
      isAnother ||= await asksForAnother()
      return isAnother ? undefined : arrived
    },
    sent() {
      before = marks.unansweredSince
      marks.unansweredSince ??= opened
    },
    refused() { marks.unansweredSince = before },
  }
}
