import { proxyRefs } from 'vue'
import type { ResponseEnvelope } from '@/types/common'
import { reloadAfterRejection } from './onShowOrChange'
import { useAsyncData } from './useAsyncData'
import type { Failure } from './useAsyncData'

/**
 * Data that is loaded asynchronously, such as picker options. Until `data` is set, a sheet with this `source` shows the
 * loading or error state and can't be confirmed.
 */
export interface AsyncSource {
  data?: unknown
  failed: Failure
  load: () => unknown
}

/**
 * Loads data that a form or page depends on, such as picker options, fields or settings (see `useAsyncData`). Reloads
 * it after the backend has rejected submitted data, because it may be outdated.
 */
export function useOptions<T extends object>(fetch: () => Promise<Pick<ResponseEnvelope<T | null>, 'data'>>) {
  const options = useAsyncData(async () => (await fetch()).data ?? [] as unknown as T)
  reloadAfterRejection(() => options.data.value && options.load())
  return proxyRefs(options)
}
