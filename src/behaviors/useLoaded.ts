import { ref, shallowRef } from 'vue'

/**
 * What a page loads. What is there stays until a newer answer has come, and also when there is none; only the answer to
 * the last question counts. `load` resolves with it, or with nothing when it `failed` or something was asked meanwhile.
 */
export function useLoaded<T>(ask: () => Promise<T | undefined>) {
  const data = shallowRef<T>()
  const failed = ref(false)
  let asked = {}

  async function load() {
    const question = asked = {}
    failed.value = false
    const answer = await ask().catch(reason => console.log('未能加载', reason))
    if (question !== asked)
      return
    if (answer)
      return data.value = answer
    failed.value = true
  }

  /** For what the person has just changed, or no longer asks for: the old answer goes at once. */
  function renew() {
    data.value = undefined
    return load()
  }

  return { data, failed, load, renew }
}
