import { computed, proxyRefs } from 'vue'
import { feedbackProgress } from '@/api/publicPortal'
import { onShowOrChange } from '@/behaviors/onShowOrChange'
import { getDetail } from '@/behaviors/recordFlows'
import { useAsyncData } from '@/behaviors/useAsyncData'
import { followChanges } from '@/state/changes'
import type { ProgressRecord } from '@/types/progress'

/**
 * How far a request has come, new at every show. Whoever has changed something finds the page as they left it, but
 * `isOld`: until the new state has come, nothing can be sent from it.
 */
export function useProgress(asked: () => Parameters<typeof feedbackProgress>[0]) {
  // A request writes its signature into what it is given, and pages hand on what was asked.
  const { data: news, ...record } = useAsyncData(() => getDetail<ProgressRecord>({}, () => feedbackProgress({ ...asked() })))
  const data = computed<ProgressRecord | undefined>(before => news.value ?? before)

  const { checkEditBack } = followChanges('feedback')
  onShowOrChange(() => {
    if (asked().id)
      checkEditBack() ? record.reload() : record.load()
  })

  const isLoaded = computed(() => Boolean(data.value))
  return proxyRefs({ ...record, data, isLoaded, isOld: computed(() => isLoaded.value && !news.value) })
}
