import { onLoad } from '@dcloudio/uni-app'
import { thisPage } from '@/state/navigation'
import type { ThisPage } from '@/state/navigation'
import type { Answer } from './selectorTypes'

/** Returns functions to send the result to the opener and close the selector. Only the first result is sent. */
export function useAnswer(emit: (event: string, payload: unknown) => void) {
  let page: ThisPage
  onLoad(() => { page = thisPage() })

  let isAnswered = false

  function answer(payload: object) {
    if (isAnswered)
      return
    isAnswered = true
    emit('changeBack', payload)
    page.leave()
  }

  /** Sends the result of `make`. If that is undefined, the page stays open. */
  async function answerWith(make: () => Answer | Promise<Answer>) {
    const payload = page.isOnTop() && await make()
    if (payload)
      answer(payload)
  }

  return { answer, answerWith, leave: (pages?: number) => page.leave(pages) }
}
