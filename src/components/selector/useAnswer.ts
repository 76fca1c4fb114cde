import { onLoad } from '@dcloudio/uni-app'
import { goBack } from '@/state/navigation'
import { getContext } from '@/state/pageStack'
import type { Answer } from './selectorTypes'

/** The way of a choice to the opener: it gets one answer, and then this page closes. */
export function useAnswer(emit: (event: string, payload: unknown) => void) {
  let page: ReturnType<typeof getContext>
  onLoad(() => { page = getContext() })
  const isOnTop = () => getContext() === page

  /** Goes back, unless the person has done so meanwhile. */
  const leave = (pages = 1) => isOnTop() && goBack(pages)

  let isAnswered = false

  function answer(payload: object) {
    if (isAnswered)
      return
    isAnswered = true
    emit('changeBack', payload)
    leave()
  }

  /** Answers what the page makes of the choice; without an answer it stays. */
  async function answerWith(make: () => Answer | Promise<Answer>) {
    const payload = isOnTop() && await make()
    if (payload)
      answer(payload)
  }

  return { answer, answerWith, leave }
}
