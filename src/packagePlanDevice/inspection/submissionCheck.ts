import { removeSeconds } from '@/components/record/cells'
import { getDisplayName } from '@/components/workChat/names'
import { read } from '@/host/storage'
import { dialog } from '@/state/dialog'
import type { InspectionRecord } from '@/types/inspection'
import { RedirectedError } from '@/utils/request'
import type { ResponseEnvelope } from '@/utils/request'
import { withTimeout } from '@/utils/timing'

export type LoadRecords = (since: string) => Promise<ResponseEnvelope<InspectionRecord[]>>

/**
 * Finds out whether a sheet was submitted although the response got lost. Returns the time of the user's latest record
 * after `since`, undefined if there is none, or "" if the records can't be loaded.
 */
export async function findSubmissionTime(loadRecords: LoadRecords, since?: string) {
  if (!since)
    return
  try {
    const { data } = await withTimeout(5000, loadRecords(since))
    const ownRecords = data.filter(({ user }) => getDisplayName(user) === getDisplayName(read('user')))
    return ownRecords.map(({ created_at = '' }) => created_at).filter(time => time > since).sort().pop()
  }
  catch (reason) {
    // The session has expired, so the sign-in page opens.
    if (reason instanceof RedirectedError)
      throw reason
    console.log('Failed to look for submitted check sheets', reason)
    return ''
  }
}

/**
 * Shows whether the sheet was submitted (see `findSubmissionTime`), and asks a question. Rejects unless the user taps
 * the button `confirmText`.
 */
export function requestConfirmation(submittedAt: string | undefined, question: string, confirmText: string, cancelText: string) {
  const unknownText = submittedAt === undefined ? '未查到上次提交的检查单' : '上次提交时网络中断，检查单可能已经提交'
  const submission = submittedAt ? `您已于 ${removeSeconds(submittedAt)} 提交过检查单` : unknownText
  return dialog.confirm({ title: '友情提示', content: `${submission}，${question}`, confirmText, cancelText })
}
