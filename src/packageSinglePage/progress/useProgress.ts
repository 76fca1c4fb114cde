import { computed, proxyRefs } from 'vue'
import { feedbackProgress } from '@/api/publicPortal'
import { onShowOrChange } from '@/behaviors/onShowOrChange'
import { getDetail } from '@/behaviors/recordFlows'
import { useAsyncData } from '@/behaviors/useAsyncData'
import { checkEditBack } from '@/state/changes'
import type { ProgressRecord } from '@/types/progress'
import { UserError } from '@/utils/userError'

/** `data_type` of orders with a workflow in the service history. In other links, they have "5". */
export const flowDataType = '4'

/**
 * Loads the progress of a request. A backend that doesn't know the type "4" may return another customer's request with
 * the same ID, so this rejects responses without the order.
 */
async function loadProgress(params: Parameters<typeof feedbackProgress>[0]) {
  const progress = await getDetail<ProgressRecord>({}, () => feedbackProgress(params))
  if (params.data_type === flowDataType && String(progress?.new_order?.id) !== params.id)
    throw new UserError('没有找到工单')
  // Some backends return an empty list instead of a missing record.
  const parts = Object.entries(progress ?? {}).filter(([, part]) => !Array.isArray(part) || part.length)
  return parts.length ? Object.fromEntries(parts) as ProgressRecord : undefined
}

/**
 * Loads the progress of a request every time the page is shown. If the customer has changed something, the old data
 * stays visible until the response arrives, with `isStale` set. The page has to disable its actions then.
 */
export function useProgress(getParams: () => Parameters<typeof feedbackProgress>[0]) {
  // Pass a copy, because the request adds its signature to the object, and pages also put the parameters into URLs.
  const { data: latest, ...record } = useAsyncData(() => loadProgress({ ...getParams() }))
  const data = computed<ProgressRecord | undefined>(previous => latest.value ?? previous)

  onShowOrChange((newChanges) => {
    if (getParams().id)
      checkEditBack(newChanges, 'feedback') ? record.reload() : record.load()
  })

  const isLoaded = computed(() => Boolean(data.value))
  return proxyRefs({ ...record, data, isLoaded, isStale: computed(() => isLoaded.value && !latest.value) })
}
