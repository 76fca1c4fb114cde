import { onLoad } from '@dcloudio/uni-app'
import { thisPage } from '@/state/navigation'
import type { ThisPage } from '@/state/navigation'
import type { Answer } from './selectorTypes'

/** The way of a choice to the opener: it gets one answer, and then this page closes. */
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

  /** Answers what the page makes of the choice; without an answer it stays. */
  async function answerWith(make: () => Answer | Promise<Answer>) {
    const payload = page.isOnTop() && await make()
    if (payload)
      answer(payload)
  }

  return { answer, answerWith, leave: (pages?: number) => page.leave(pages) }
}
