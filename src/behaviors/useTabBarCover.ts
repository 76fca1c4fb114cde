import { onHide, onShow } from '@dcloudio/uni-app'
import { watch } from 'vue'
import { show } from '@/state/tabBar'

/** The host draws the tab bar above the page: what lies over the whole page hides the bar meanwhile. */
export function useTabBarCover(isOpen: () => boolean | undefined) {
  let isAway = false
  // An answer may come late: the bar is another page's by then.
  watch(isOpen, open => isAway || show(!open))
  onHide(() => { isAway = true })
  // The page shows the bar whenever it comes to the front again.
  onShow(() => {
    isAway = false
    if (isOpen())
      show(false)
  })
}
