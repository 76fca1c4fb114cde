import { shallowRef, watch } from 'vue'
import type { Ref } from 'vue'

/** What a field holds by itself between two changes of the property that gave it the value. */
export function useKept<T>(given: () => T) {
  const kept = shallowRef(given())
  // Owners often hand over a new object with the same content, which is no news.
  watch(() => JSON.stringify(given()), () => { kept.value = given() })
  return kept
}

/** What the chosen record is called. The name leaves with the choice. */
export function useKeptName<T = string>(chosen: Ref<unknown>, given: () => T) {
  const name = useKept<T | ''>(given)
  watch(() => String(chosen.value ?? ''), (keys) => { name.value = keys && name.value })
  return name
}
