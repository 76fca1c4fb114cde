import { ref, shallowRef } from 'vue'
import { Explained } from '@/utils/explained'

/** Whether something could not be loaded; in the backend's own words, if it had any. */
export type Failure = boolean | string

export const failureOf = (reason: any): Failure => (reason instanceof Explained ? reason.message : reason?.msg) || true

/**
 * What a page loads. What is there stays until a newer answer has come, and also when there is none; only the answer to
 * the last question counts. `load` resolves with it, or with nothing when it `failed` or something was asked meanwhile.
 */
export function useLoaded<T, A extends unknown[] = []>(ask: (...given: A) => Promise<T | undefined>) {
  const data = shallowRef<T>()
  const failed = ref<Failure>(false)
  let asked = {}

  async function load(...given: A) {
    const question = asked = {}
    failed.value = false
    let failure: Failure = true
    const answer = await ask(...given).catch((reason) => {
      console.log('未能加载', reason)
      failure = failureOf(reason)
    })
    if (question !== asked)
      return
    if (answer)
      return data.value = answer
    failed.value = failure
  }

  /** For what the person has just changed, or no longer asks for: the old answer goes at once. */
  function renew(...given: A) {
    data.value = undefined
    return load(...given)
  }

  return { data, failed, load, renew }
}
