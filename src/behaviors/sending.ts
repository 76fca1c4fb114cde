import { reportError } from '@/host/system'
import { dialog, DialogClosed } from '@/state/dialog'
import type { DialogOptions } from '@/state/dialog'
import { showFormError, showSuccess } from '@/state/messages'
import { isClosing, thisPage } from '@/state/navigation'
import { getContext } from '@/state/pageStack'
import { during, running, sentNow } from '@/state/running'
import { Explained } from '@/utils/explained'
import { SentAway } from '@/utils/request'
import { lateKeys } from './typing'

function once<A extends unknown[], T>(run: (...args: A) => Promise<T>, text: string, isSent: boolean) {
  return async (...args: A): Promise<T | undefined> => {
    const page = getContext()
    if (isClosing() || running.some(step => step.run === run && step.page === page))
      return
    try {
      return await during({ run, page, text, isSent }, async () => {
        const late = lateKeys()
        if (late)
          await late
        return run(...args)
      })
    }
    catch (reason) {
      if (isSent || page === getContext())
        explain(reason)
    }
  }
}

/**
 * For whatever sends something at a tap: until the step has ended, further taps do nothing. Another page may run the
 * same step. Resolves with what the step returns, or with nothing when it has failed or was refused.
 */
export const sendOnce = <A extends unknown[], T>(send: (...args: A) => Promise<T>, text = '提交中...') => once(send, text, true)

/** The same for what is only asked for. `then` goes on with it, as by opening another page, unless the person has gone back meanwhile. */
export function loadOnce<A extends unknown[], T>(load: (...args: A) => Promise<T>, then?: (answer: T) => unknown, text = '加载中...') {
  return once(async (...args: A) => {
    const { isOnTop } = thisPage()
    const answer = await load(...args)
    if (!isOnTop())
      return
    await then?.(answer)
    return answer
  }, text, false)
}

export interface Question extends DialogOptions {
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
      sent = sentNow(step).then(() => true, explain)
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
  if (reason instanceof Explained) {
    showFormError(reason.message)
  }
  else if (reason instanceof Error && !(reason instanceof SentAway || reason instanceof DialogClosed)) {
    reportError(reason.stack ?? reason.message)
    showFormError('操作失败，请重试')
  }
  return false
}
