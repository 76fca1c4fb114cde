import { proxyRefs, ref, shallowRef } from 'vue'
import type { ResponseEnvelope } from '@/types/common'

/** A list that is still to come, or did not: until its `data` is here a picker says so, and confirms nothing. */
export interface Source {
  data?: unknown
  failed: boolean
  load: () => unknown
}

/** Options that a page loads for its pickers, which ask again after a failure. Only the answer to the last question counts. */
export function useOptions<T extends object>(ask: () => Promise<Pick<ResponseEnvelope<T | null>, 'data'>>) {
  const data = shallowRef<T>()
  const failed = ref(false)
  let asked = {}

  async function load() {
    const question = asked = {}
    failed.value = false
    const answer = await ask().catch(reason => console.log('未能加载选项', reason))
    if (question !== asked)
      return
    if (answer)
      data.value = answer.data ?? [] as unknown as T
    else
      failed.value = true
  }

  /** Asks for other options in place of those that are here. */
  function renew() {
    data.value = undefined
    return load()
  }

  return proxyRefs({ data, failed, load, renew })
}
