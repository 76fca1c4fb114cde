import { computed, proxyRefs } from 'vue'
import type { ResponseEnvelope } from '@/types/common'
import { getDetail } from './recordFlows'
import type { BaseRecord } from './recordFlows'
import { useAsyncData } from './useAsyncData'

/**
 * Loads the record of a page, including its extension field values (see `useAsyncData`). Call `load` on every show to
 * keep it current.
 */
export function useRecord<T extends BaseRecord>(fetch: () => Promise<ResponseEnvelope<T>>) {
  const record = useAsyncData(() => getDetail({}, fetch))
  return proxyRefs({ ...record, isLoaded: computed(() => Boolean(record.data.value)) })
}
