import { proxyRefs } from 'vue'
import type { ResponseEnvelope } from '@/types/common'
import { onRefusal } from './onNews'
import { useLoaded } from './useLoaded'
import type { Failure } from './useLoaded'

/** A list that is still to come, or did not: until its `data` is here a picker says so, and confirms nothing. */
export interface Source {
  data?: unknown
  failed: Failure
  load: () => unknown
}

/** Options that a page loads for its pickers (see `useLoaded`), which ask again after a failure. Something may have been refused for one that is gone. */
export function useOptions<T extends object>(ask: () => Promise<Pick<ResponseEnvelope<T | null>, 'data'>>) {
  const options = useLoaded(async () => (await ask()).data ?? [] as unknown as T)
  onRefusal(() => options.data.value && options.load())
  return proxyRefs(options)
}
