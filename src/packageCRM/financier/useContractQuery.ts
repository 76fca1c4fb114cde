import { onLoad } from '@dcloudio/uni-app'
import { shallowRef } from 'vue'
import { decodeOption } from '@/host/route'

/**
 * Returns the query of the page: the `id` of a contract and an optional `direction`. If there is a `title`, sets it as
 * page title.
 */
export function useContractQuery() {
  const contractQuery = shallowRef<{ id?: string, direction?: string }>()
  onLoad((query = {}) => {
    contractQuery.value = query
    if (query.id && query.title)
      uni.setNavigationBarTitle({ title: decodeOption(query.title) })
  })
  return contractQuery
}
