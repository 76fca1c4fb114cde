import { computed, proxyRefs } from 'vue'
import type { ResponseEnvelope } from '@/types/common'
import { getDetail } from './recordFlows'
import type { BaseRecord } from './recordFlows'
import { useLoaded } from './useLoaded'

/** The record that a page shows (see `useLoaded`). `load` may run at every show. */
export function useRecord<T extends BaseRecord>(ask: () => Promise<ResponseEnvelope<T>>) {
  const record = useLoaded(() => getDetail({}, ask))
  return proxyRefs({ ...record, isLoaded: computed(() => Boolean(record.data.value)) })
}
