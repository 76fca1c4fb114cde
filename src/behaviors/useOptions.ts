import { proxyRefs } from 'vue'
import type { ResponseEnvelope } from '@/types/common'
import { reloadAfterRejection } from './onShowOrChange'
import { useAsyncData } from './useAsyncData'
import type { Failure } from './useAsyncData'

/**
 * Options that are loaded asynchronously. Until `data` is set, the picker shows the loading or error state and can't
 * be confirmed.
 */
export interface OptionsSource {
  data?: unknown
  failed: Failure
  load: () => unknown
}

/**
 * Loads picker options (see `useAsyncData`). Reloads them after the backend has rejected a request, because the
 * selected option may no longer exist.
 */
export function useOptions<T extends object>(fetch: () => Promise<Pick<ResponseEnvelope<T | null>, 'data'>>) {
  const options = useAsyncData(async () => (await fetch()).data ?? [] as unknown as T)
  reloadAfterRejection(() => options.data.value && options.load())
  return proxyRefs(options)
}
