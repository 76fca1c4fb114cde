import { decodeOption } from '@/host/route'
import { showSuccess } from '@/state/messages'
import { goBack, thisPage } from '@/state/navigation'

/** Returns functions to read the parameters of a link. `getId` only accepts numbers, because anyone can edit links. */
export function readLink(options: Record<string, string | undefined> = {}) {
  const getText = (key: string) => decodeOption(options[key])
  // Phones treat Chinese text after a link as part of it, so only ASCII characters after the number are rejected.
  return { getText, getId: (key: string) => /^\d+(?![\x20-\x7E])/.test(getText(key)) ? Number.parseInt(getText(key)) : undefined }
}

/** Goes back. Without a previous page, for example if a link has opened the form, a success page replaces the form. */
export function leaveForm() {
  if (getCurrentPages().length > 1)
    goBack()
  else
    uni.redirectTo({ url: '/packageSinglePage/SubmintSuccess?from=form' })
}

/**
 * Waits for the request of a form, shows a message with `showResult`, then closes the form with `leave`. If the
 * customer has left the form in the meantime, which WeChat always allows, `leave` isn't called. `showResult` receives
 * whether the form is still the current page.
 */
export async function closeAfterSending<T>(
  request: Promise<T>,
  showResult: (isCurrentPage: boolean) => unknown = () => showSuccess('提交成功'),
  leave: (response: T) => unknown = leaveForm,
) {
  const { isOnTop } = thisPage()
  const response = await request
  await showResult(isOnTop())
  if (isOnTop())
    await leave(response)
}
