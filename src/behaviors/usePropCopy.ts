import { shallowRef, watch } from 'vue'
import type { Ref } from 'vue'

/**
 * Returns a ref with the value of a prop. The component can assign another value. When the content of the prop changes,
 * the ref gets the new value of the prop.
 */
export function usePropCopy<T>(getValue: () => T) {
  const copy = shallowRef(getValue())
  // Compare the content, because parents often pass a new but equal object.
  watch(() => JSON.stringify(getValue()), () => { copy.value = getValue() })
  return copy
}

/**
 * Returns a ref with the name of the selected record. The component can change the ref. Clears the name when the
 * selection is cleared.
 */
export function useSelectionName<T = string>(selection: Ref<unknown>, getName: () => T) {
  const name = usePropCopy<T | ''>(getName)
  watch(() => String(selection.value ?? ''), (selectedIds) => { name.value = selectedIds && name.value })
  return name
}
