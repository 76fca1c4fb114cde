import { onShow } from '@dcloudio/uni-app'
import { watch } from 'vue'

/** Sets the title in the navigation bar, or leaves it unchanged if `title` returns nothing. */
export function usePageTitle(title: () => string | undefined) {
  const update = () => {
    const text = title()
    if (text)
      uni.setNavigationBarTitle({ title: text })
  }
  onShow(update)
  watch(title, update)
}
