import { onLoad, onUnload } from '@dcloudio/uni-app'
import type { Page } from '@/state/pageStack'

/**
 * When the customer goes back from this page, also closes `delta()` pages below it, such as a scanner. Does nothing if
 * the page is replaced instead.
 */
export function useFurtherBack(delta: () => number) {
  let below: Page[] = []
  onLoad(() => { below = getCurrentPages().slice(0, -1) })
  onUnload(() => setTimeout(() => {
    const left = getCurrentPages()
    const isBack = left.length <= below.length && left.every((page, at) => page === below[at])
    const further = Math.min(delta(), left.length - 1)
    if (isBack && further > 0)
      uni.navigateBack({ delta: further })
  }))
}
