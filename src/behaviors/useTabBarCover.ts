import { onShow } from '@dcloudio/uni-app'
import { watch } from 'vue'
import { show } from '@/state/tabBar'

/** The host draws the tab bar above the page: what lies over the whole page hides the bar meanwhile. */
export function useTabBarCover(isOpen: () => boolean | undefined) {
  watch(isOpen, open => show(!open))
  // The page shows the bar whenever it comes to the front again.
  onShow(() => isOpen() && show(false))
}
