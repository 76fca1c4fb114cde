import { reportError } from '@/host/system'
import { dialog, DialogClosed } from '@/state/dialog'
import type { DialogOptions } from '@/state/dialog'
import { showFormError, showSuccess } from '@/state/messages'
import { isClosing, thisPage } from '@/state/navigation'
import { getContext } from '@/state/pageStack'
import { pendingActions, trackAction, trackSending } from '@/state/pendingActions'
import { UserError } from '@/utils/userError'
import { RedirectedError } from '@/utils/request'
import { waitForInput } from './useTextInput'

function ignoreWhileRunning<A extends unknown[], T>(run: (...args: A) => Promise<T>, text: string, isSent: boolean) {
  return async (...args: A): Promise<T | undefined> => {
    const page = getContext()
    if (isClosing() || pendingActions.some(action => action.key === run && action.page === page))
      return
    try {
      return await trackAction({ key: run, page, text, isSent }, async () => {
        const inputDone = waitForInput()
        if (inputDone)
          await inputDone
        return run(...args)
      })
    }
    catch (reason) {
      if (isSent || page === getContext())
        showFailure(reason)
    }
  }
}

/**
 * Wraps a function that sends something, so that further taps on the same page are ignored until it has finished.
 * Resolves with its result, or with undefined if it failed or the tap was ignored. Failures are shown to the user.
 */
export function sendOnce<A extends unknown[], T>(send: (...args: A) => Promise<T>, text = '提交中...') {
  return ignoreWhileRunning(send, text, true)
}

/**
 * Like `sendOnce`, for functions that only load data. `then` runs with the result, for example to open another page,
 * unless the user has left the page.
 */
export function loadOnce<A extends unknown[], T>(load: (...args: A) => Promise<T>, then?: (result: T) => unknown, text = '加载中...') {
  return ignoreWhileRunning(async (...args: A) => {
    const { isOnTop } = thisPage()
    const result = await load(...args)
    if (!isOnTop())
      return
    await then?.(result)
    return result
  }, text, false)
}

export interface ConfirmOptions extends DialogOptions { successMessage?: string }

/** Shows a confirmation dialog and runs `send` if the user confirms. Resolves with whether `send` succeeded. */
export async function confirmAndSend({ successMessage, ...options }: ConfirmOptions, send: () => Promise<unknown>) {
  let sent = Promise.resolve(false)
  await dialog.confirm({
    ...options,
    async beforeClose(action) {
      if (action === 'cancel')
        return true
      sent = trackSending(send).then(() => true, showFailure)
      return await sent || !options.retry
    },
  }).catch(() => {})
  // The dialog may have closed before the response arrived, for example because another dialog has replaced it.
  const isDone = await sent
  if (isDone && successMessage)
    await showSuccess(successMessage)
  return isDone
}

/** Shows an error message, unless the request has already shown one or the user has closed a dialog. Returns false. */
function showFailure(reason: unknown) {
  console.log('Action failed', reason)
  if (reason instanceof UserError) {
    showFormError(reason.message)
  }
  else if (reason instanceof Error && !(reason instanceof RedirectedError || reason instanceof DialogClosed)) {
    reportError(reason.stack ?? reason.message)
    showFormError('操作失败，请重试')
  }
  return false
}
