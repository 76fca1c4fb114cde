import { decodeOption } from '@/host/route'
import { showSuccess } from '@/state/messages'
import { goBack, thisPage } from '@/state/navigation'

/** Returns functions that read the parameters of a link. `getId` only accepts numbers, because anyone can edit a link. */
export function readLink(options: Record<string, string | undefined> = {}) {
  const getText = (key: string) => decodeOption(options[key])
  return { getText, getId: (key: string) => /^\d+$/.test(getText(key)) ? Number(getText(key)) : undefined }
}

/** Goes back. If a link has opened the form, there is no previous page, so a success page replaces it. */
export function leaveForm() {
  if (getCurrentPages().length > 1)
    goBack()
  else
    uni.redirectTo({ url: '/packageSinglePage/SubmintSuccess?from=form' })
}

/**
 * Waits for the request of a form, shows a message with `showResult`, then closes the form with `leave`. In WeChat, the
 * customer can navigate back in the meantime. `leave` isn't called then, and `showResult` receives whether the form is
 * still the current page.
 */
export async function closeAfterSending<T>(request: Promise<T>, showResult: (isCurrentPage: boolean) => unknown = () => showSuccess('提交成功'), leave: (response: T) => unknown = leaveForm) {
  const { isOnTop } = thisPage()
  const response = await request
  await showResult(isOnTop())
  if (isOnTop())
    await leave(response)
}
