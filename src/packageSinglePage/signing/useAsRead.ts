import { computed, watch } from 'vue'
import { loadOnce } from '@/behaviors/sending'
import { showFormError } from '@/state/messages'

/**
 * What a customer signs for or orders may change while they read: the page says `news` as soon as it knows. Hands back
 * the look that is due before anything is sent, which resolves with whether all still is as they have read it.
 */
export function useAsRead(read: () => unknown, load: () => Promise<unknown>, news: string) {
  const text = computed(() => JSON.stringify(read()))
  watch(text, (now, before) => now && before && showFormError(news))

  const look = loadOnce(load)
  return async () => {
    const before = text.value
    return Boolean(await look()) && text.value === before
  }
}
