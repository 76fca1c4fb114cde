import { decodeOption } from '@/host/route'
import { showSuccess } from '@/state/messages'
import { goBack, thisPage } from '@/state/navigation'

/** The options of a page that a link may open. Whoever writes the link chooses them: an id is a number or nothing. */
export function readLink(options: Record<string, string | undefined> = {}) {
  const text = (key: string) => decodeOption(options[key])
  return { text, id: (key: string) => /^\d+$/.test(text(key)) ? Number(text(key)) : undefined }
}

/** Back to where the customer came from, or to a last page for one whom a link has brought here. */
export function leaveForm() {
  if (getCurrentPages().length > 1)
    goBack()
  else
    uni.redirectTo({ url: '/packageSinglePage/SubmintSuccess?from=form' })
}

/**
 * Waits for what a form sends, says that it has arrived, and leaves the form. WeChat lets people go back meanwhile: the
 * page that they have reached then stays.
 */
export async function closeWith<T>(sending: Promise<T>, tell: (isHere: boolean) => unknown = () => showSuccess('提交成功'), leave: (answer: T) => unknown = leaveForm) {
  const { isOnTop } = thisPage()
  const answer = await sending
  await tell(isOnTop())
  if (isOnTop())
    await leave(answer)
}
