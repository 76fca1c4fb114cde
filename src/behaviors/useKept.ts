import { shallowRef, watch } from 'vue'

/** What a field holds by itself between two changes of the property that gave it the value. */
export function useKept<T>(given: () => T) {
  const kept = shallowRef(given())
  watch(given, (value) => { kept.value = value })
  return kept
}
