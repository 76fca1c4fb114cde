import { getDisplayName } from '@/components/workChat/names'
import { read } from '@/host/storage'
import { dialog } from '@/state/dialog'
import type { DialogClosed } from '@/state/dialog'
import type { InspectionRecord } from '@/types/inspection'
import { formatChinaTime, getBackendNow } from '@/utils/backendTime'
import type { ResponseEnvelope } from '@/utils/request'
import { hasSameContent } from './sheet'
import type { SheetDraft } from './sheet'

type LoadRecords = (since: string) => Promise<ResponseEnvelope<InspectionRecord[]>>

/**
 * Returns the record that an earlier attempt to submit the sheet has created: the user's last record after `since`, if
 * it has the same content. `since` is undefined if there was no such attempt. An edited sheet counts as not submitted.
 */
async function findSubmitted(loadRecords: LoadRecords, since: string | undefined, sheet: SheetDraft) {
  if (!since)
    return
  const { data } = await loadRecords(since).catch((reason) => {
    // Users without permission to see the records can still submit.
    if (reason?.success === false)
      return { data: [] }
    throw reason
  })
  const ownRecords = data.filter(({ user, created_at = '' }) => getDisplayName(user) === getDisplayName(read('user')) && created_at >= since)
  const lastRecord = ownRecords.sort((a, b) => b.id - a.id)[0]
  return lastRecord && hasSameContent(sheet, lastRecord) ? lastRecord : undefined
}

function confirmDuplicate() {
  return dialog.confirm({ title: '友情提示', content: '这份检查单与上次提交的相同，要再提交一份吗?', confirmText: '再提交一份', cancelText: '不用' }).then(() => true, (closed: DialogClosed) => {
    // If the user has closed the dialog without a decision, nothing is submitted and the sheet stays open.
    if (closed.action !== 'cancel')
      throw closed
    return false
  })
}

/**
 * Checks whether a sheet was submitted although the response got lost, so that it isn't submitted twice. `state` is
 * stored in the draft, so that this also works after the app was closed.
 */
export function createSubmissionCheck(loadRecords: LoadRecords) {
  // Subtracts five minutes, because `getBackendNow` is an estimate and may be ahead of the backend's clock.
  const openedAt = formatChinaTime(getBackendNow() - 5 * 60_000)
  const state: Pick<SheetDraft, 'unansweredSince' | 'toldOf'> = {}
  let previousSince: string | undefined
  /** Whether the user has confirmed that this is another sheet with the same content. */
  let isDuplicateConfirmed = false

  return {
    state,
    /** Restores the state from a draft. Without a draft, `toldOf` stays, so that the user isn't notified twice. */
    restore(draft?: SheetDraft) {
      state.unansweredSince = draft?.unansweredSince
      state.toldOf = draft?.toldOf ?? state.toldOf
    },
    /** Returns the record of an earlier attempt, unless the user has already been notified of it. */
    async findUnreported(draft: SheetDraft) {
      const existing = await findSubmitted(loadRecords, state.unansweredSince, draft).catch(reason => console.log('Failed to look for submitted check sheets', reason))
      return existing && existing.id !== state.toldOf ? existing : undefined
    },
    /**
     * Returns the existing record if the sheet was already submitted. If the user has been notified of that record,
     * asks whether to submit another one.
     */
    async findExisting(sheet: SheetDraft) {
      const existing = await findSubmitted(loadRecords, state.unansweredSince, sheet)
      if (!existing || existing.id !== state.toldOf)
        return existing
      isDuplicateConfirmed ||= await confirmDuplicate()
      return isDuplicateConfirmed ? undefined : existing
    },
    markSent() {
      previousSince = state.unansweredSince
      state.unansweredSince ??= openedAt
    },
    markRejected() { state.unansweredSince = previousSince },
  }
}
