import { computed, proxyRefs } from 'vue'
import type { ResponseEnvelope } from '@/types/common'
import { getDetail } from './recordFlows'
import type { BaseRecord } from './recordFlows'
import { useAsyncData } from './useAsyncData'

/**
 * Loads the record of a page (see `useAsyncData`). Also adds the values of its extension fields as properties, for
 * example `e___5`. Detail pages should call `load` on every show, so that the record is up to date.
 */
export function useRecord<T extends BaseRecord>(fetch: () => Promise<ResponseEnvelope<T>>) {
  const record = useAsyncData(() => getDetail({}, fetch))
  return proxyRefs({ ...record, isLoaded: computed(() => Boolean(record.data.value)) })
}
