import { shallowRef, watch } from 'vue'
import type { Ref } from 'vue'

/** Local copy of a prop that the component can change. Reset when the prop's content changes. */
export function usePropCopy<T>(getValue: () => T) {
  const copy = shallowRef(getValue())
  // Compare the content, because parents often pass a new but equal object.
  watch(() => JSON.stringify(getValue()), () => { copy.value = getValue() })
  return copy
}

/** Name of the selected record. Cleared when the selection is cleared. */
export function useSelectionName<T = string>(selection: Ref<unknown>, getName: () => T) {
  const name = usePropCopy<T | ''>(getName)
  watch(() => String(selection.value ?? ''), (keys) => { name.value = keys && name.value })
  return name
}
