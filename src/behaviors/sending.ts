import { shallowReactive } from 'vue'
import { dialog, DialogClosed } from '@/state/dialog'
import type { DialogOptions } from '@/state/dialog'
import { showFormError, showSuccess } from '@/state/messages'
import { isClosing } from '@/state/navigation'
import { getContext } from '@/state/pageStack'
import { SentAway } from '@/utils/request'

interface Sending {
  step: unknown
  page: unknown
  text: string
}

/** What is on its way to the backend. The page that sends it is masked meanwhile, and shows `text`. */
export const sendings = shallowReactive<Sending[]>([])

/**
 * For whatever sends something at a tap: until the step has ended, further taps do nothing. Another page may run the
 * same step. Resolves with what the step returns, or with nothing when it has failed or was refused.
 */
export function sendOnce<A extends unknown[], T>(step: (...args: A) => Promise<T>, text = '提交中...') {
  return async (...args: A): Promise<T | undefined> => {
    const page = getContext()
    if (isClosing() || sendings.some(sending => sending.step === step && sending.page === page))
      return
    const sending = { step, page, text }
    sendings.push(sending)
    try {
      return await step(...args)
    }
    catch (reason) {
      explain(reason)
    }
    finally {
      sendings.splice(sendings.indexOf(sending), 1)
    }
  }
}

interface Question extends DialogOptions {
  /** What is said when it has worked. */
  done?: string
  /** After a failure the dialog stays open for another try. */
  retry?: boolean
}

/** Asks first: once confirmed, the dialog waits for the step. Resolves with whether the step was taken and has worked. */
export async function askAndSend({ done, retry = false, ...question }: Question, step: () => Promise<unknown>) {
  let sent = Promise.resolve(false)
  await dialog.confirm({
    ...question,
    async beforeClose(action) {
      if (action === 'cancel')
        return true
      sent = step().then(() => true, explain)
      return await sent || !retry
    },
  }).catch(() => {})
  // Something else may have closed the dialog before the answer came.
  const isDone = await sent
  if (isDone && done)
    await showSuccess(done)
  return isDone
}

/** Requests have told their failures themselves, and a dialog that was closed is none. */
function explain(reason: unknown) {
  console.log('未能提交', reason)
  if (reason instanceof Error && !(reason instanceof SentAway || reason instanceof DialogClosed))
    showFormError(reason.message)
  return false
}
