import { shallowRef, watch } from 'vue'
import type { Ref } from 'vue'

/**
 * Returns a local copy of a prop, which the component can change. It is replaced when the content of the prop changes.
 */
export function usePropCopy<T>(getValue: () => T) {
  const copy = shallowRef(getValue())
  // Compare the content, because parents often pass a new but equal object.
  watch(() => JSON.stringify(getValue()), () => { copy.value = getValue() })
  return copy
}

/**
 * Returns a ref with the name of the selected record, which the component can change. Clears the name when the
 * selection is cleared.
 */
export function useSelectionName<T = string>(selection: Ref<unknown>, getName: () => T) {
  const name = usePropCopy<T | ''>(getName)
  watch(() => String(selection.value ?? ''), (selectedIds) => { name.value = selectedIds && name.value })
  return name
}
