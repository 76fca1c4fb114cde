import { onLoad } from '@dcloudio/uni-app'
import { shallowRef } from 'vue'
import { decodeOption } from '@/host/route'

/** The contract whose money a page lists, as its address names it. */
export function useBranch() {
  const branch = shallowRef<{ id?: string, direction?: string }>()
  onLoad((query = {}) => {
    branch.value = query
    if (query.id && query.title)
      uni.setNavigationBarTitle({ title: decodeOption(query.title) })
  })
  return branch
}
