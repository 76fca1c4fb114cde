import { onLoad, onUnload } from '@dcloudio/uni-app'
import type { Page } from '@/state/pageStack'

/**
 * Leaves the pages below as well, such as the form that has led here. Only whoever goes back does: a page that was
 * replaced is followed by another one at its place, and a first page has nothing below.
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
