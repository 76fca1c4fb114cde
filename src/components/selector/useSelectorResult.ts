import { onLoad } from '@dcloudio/uni-app'
import { thisPage } from '@/state/navigation'
import type { ThisPage } from '@/state/navigation'
import type { SelectorResult } from './selectorTypes'

/** Returns functions to send the result to the opener and close the selector. Only the first result is sent. */
export function useSelectorResult(emit: (event: string, payload: unknown) => void) {
  let page: ThisPage
  onLoad(() => { page = thisPage() })

  let isSent = false

  function sendResult(payload: object) {
    if (isSent)
      return
    isSent = true
    emit('changeBack', payload)
    page.leave()
  }

  /** Sends the result of `getResult`. If that is undefined, the page stays open. */
  async function submitResult(getResult: () => SelectorResult | Promise<SelectorResult>) {
    const payload = page.isOnTop() && await getResult()
    if (payload)
      sendResult(payload)
  }

  return { sendResult, submitResult, leave: (pages?: number) => page.leave(pages) }
}
