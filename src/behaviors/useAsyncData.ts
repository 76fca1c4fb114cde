import { ref, shallowRef } from 'vue'
import { UserError } from '@/utils/userError'

/** Whether loading has failed: false, true, or the error message to show. */
export type Failure = boolean | string

export const getFailure = (reason: any): Failure => (reason instanceof UserError ? reason.message : reason?.msg) || true

/**
 * Loads data for a page. `data` keeps its value until a newer response arrives, also after a failure. Responses to
 * older calls are ignored. `load` resolves with the data, or with undefined if it failed. If it is called again in the
 * meantime, all calls resolve with the result of the last one.
 */
export function useAsyncData<T, A extends unknown[] = []>(fetch: (...args: A) => Promise<T | undefined>) {
  const data = shallowRef<T>()
  const failed = ref<Failure>(false)
  let callCount = 0
  let latestResult: Promise<T | undefined>

  const load = (...args: A) => latestResult = loadData(++callCount, args)

  async function loadData(call: number, args: A): Promise<T | undefined> {
    failed.value = false
    // Stays true if `fetch` resolves without data, which also counts as a failure.
    let failure: Failure = true
    const result = await fetch(...args).catch((reason) => {
      console.log('Failed to load', reason)
      failure = getFailure(reason)
    })
    if (call !== callCount)
      return latestResult
    if (result)
      return data.value = result
    failed.value = failure
  }

  /** Like `load`, but clears `data` first. Call it if the parameters have changed, so that the old data is wrong. */
  function reload(...args: A) {
    data.value = undefined
    return load(...args)
  }

  return { data, failed, load, reload }
}
