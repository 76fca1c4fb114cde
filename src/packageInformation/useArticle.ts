import { onLoad } from '@dcloudio/uni-app'
import { ref, shallowRef } from 'vue'
import { getDetail } from '@/behaviors/recordFlows'
import type { BaseRecord } from '@/behaviors/recordFlows'
import type { ResponseEnvelope } from '@/types/common'

/** The notice or article that the page's address names, and whether it could not be loaded. */
export function useArticle<T extends BaseRecord>(fetch: (params: { id: string }) => Promise<ResponseEnvelope<T>>, loaded?: (article: T) => void) {
  const id = ref('')
  const article = shallowRef<T>()
  const failed = ref(false)

  async function load() {
    failed.value = false
    await getDetail({ id: id.value }, fetch, article, loaded)
    failed.value = !article.value
  }

  onLoad((query) => { id.value = query?.id ?? '' })

  return { id, article, failed, load }
}
