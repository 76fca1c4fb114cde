import { computed, proxyRefs, ref, shallowRef } from 'vue'
import { spreadFieldValues } from './recordFlows'
import type { BaseRecord } from './recordFlows'
import type { ResponseEnvelope } from '@/types/common'

/**
 * The record that a page shows. `load` may run at every show: what is there stays until the newer answer has come, and
 * also when there is none. It resolves with the record; with nothing when it failed or was asked for again meanwhile.
 */
export function useRecord<T extends BaseRecord>(ask: () => Promise<ResponseEnvelope<T>>) {
  const data = shallowRef<T>()
  const failed = ref(false)
  let asked = {}

  async function load() {
    const question = asked = {}
    failed.value = false
    const answer = await ask().catch(reason => console.log('未能加载详情', reason))
    if (question !== asked)
      return
    if (!answer?.success || !answer.data) {
      failed.value = true
      return
    }
    return data.value = spreadFieldValues(answer.data)
  }

  /** For what the person has just changed by a step that must not be taken twice: the old record goes at once. */
  function renew() {
    data.value = undefined
    return load()
  }

  return proxyRefs({ data, failed, isLoaded: computed(() => Boolean(data.value)), load, renew })
}
