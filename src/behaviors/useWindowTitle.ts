import { onShow } from '@dcloudio/uni-app'
import { watch } from 'vue'

/** Names the window where a page is called otherwise than its route. */
export function useWindowTitle(title: () => string | undefined) {
  const name = () => {
    const text = title()
    if (text)
      uni.setNavigationBarTitle({ title: text })
  }
  onShow(name)
  watch(title, name)
}
