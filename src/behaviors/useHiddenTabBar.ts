import { onShow } from '@dcloudio/uni-app'
import { watch } from 'vue'
import { show as showTabBar } from '@/state/tabBar'

/**
 * Hides the tab bar while `isOpen` returns true. The platform renders it above the page, where it would cover
 * full-screen overlays.
 */
export function useHiddenTabBar(isOpen: () => boolean | undefined) {
  watch(isOpen, open => showTabBar(!open))
  // The home page shows the tab bar every time it is shown.
  onShow(() => isOpen() && showTabBar(false))
}
