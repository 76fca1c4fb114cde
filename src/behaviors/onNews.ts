import { onHide, onShow } from '@dcloudio/uni-app'
import { watch } from 'vue'
import { changes } from '@/state/changes'

/**
 * Runs each time that the page shows, and when something changes while it does: whoever has left a form while it was
 * sent sees here what came of it.
 */
export function onNews(look: () => void) {
  let isShown = false
  onShow(() => {
    isShown = true
    look()
  })
  onHide(() => { isShown = false })
  watch(() => changes.length, () => isShown && look())
}
