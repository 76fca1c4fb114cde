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
 * Returns the record that an earlier attempt to submit the sheet has created: the user's last record after `since`, if
 * it has the same content. `since` is undefined if there was no such attempt. An edited sheet counts as not submitted.
 */
async function findArrived(records: Records, since: string | undefined, sheet: SheetDraft) {
  if (!since)
    return
  const { data } = await records().catch((reason) => {
    // Users without permission to see the records can still submit.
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
    // If the user has closed the dialog without a decision, nothing is submitted and the sheet stays open.
    if (closed.action !== 'cancel')
      throw closed
    return false
  })
}

/**
 * Checks whether a sheet was submitted although the response got lost, so that it isn't submitted twice. `marks` are
 * stored in the draft, so that this also works after the app was closed.
 */
export function lostAnswer(records: Records) {
  // Five minutes earlier, because the phone's clock may be ahead of the backend's.
  const opened = chinaTime(backendNow() - 5 * 60_000)
  const marks: Pick<SheetDraft, 'unansweredSince' | 'toldOf'> = {}
  let before: string | undefined
  /** Whether the user has confirmed that this is another sheet with the same content. */
  let isAnother = false

  return {
    marks,
    /** Restores the marks from a draft. Without a draft, `toldOf` stays, so that the user isn't notified twice. */
    takeOver(draft?: SheetDraft) {
      marks.unansweredSince = draft?.unansweredSince
      marks.toldOf = draft?.toldOf ?? marks.toldOf
    },
    /** Returns the record of an earlier attempt, unless the user has already been notified of it. */
    async news(draft: SheetDraft) {
      const arrived = await findArrived(records, marks.unansweredSince, draft).catch(reason => console.log('Failed to look for submitted check sheets', reason))
      return arrived && arrived.id !== marks.toldOf ? arrived : undefined
    },
    /**
     * Returns the existing record if the sheet was already submitted. If the user has been notified of that record,
     * asks whether to submit another one.
     */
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
