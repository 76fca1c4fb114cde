import { onLoad, onUnload } from '@dcloudio/uni-app'
import type { Page } from '@/state/pageStack'

/**
 * When the customer goes back from this page, also closes `getCount()` pages below it, such as a scanner. Does nothing
 * if the page is replaced instead.
 */
export function closePreviousOnBack(getCount: () => number) {
  let previousPages: Page[] = []
  onLoad(() => { previousPages = getCurrentPages().slice(0, -1) })
  onUnload(() => setTimeout(() => {
    const remainingPages = getCurrentPages()
    const isBack = remainingPages.length <= previousPages.length && remainingPages.every((page, index) => page === previousPages[index])
    const count = Math.min(getCount(), remainingPages.length - 1)
    if (isBack && count > 0)
      uni.navigateBack({ delta: count })
  }))
}
