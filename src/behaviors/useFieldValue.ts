import { shallowRef, watch } from 'vue'
import { useFormField } from '@/behaviors/useForm'

/**
 * A field's own value. It follows the owner's as `accept` reads it, and the form around it takes
 * the latest choice even when the owner does not write it back.
 */
export function useFieldValue<V, T>(props: { readonly name?: string, readonly value?: V }, accept: (given: V | undefined, held?: T) => T) {
  const value = shallowRef(accept(props.value))
  // Owners often hand over a new list with the same content, which is no news.
  watch(() => JSON.stringify(props.value), () => { value.value = accept(props.value, value.value) })
  useFormField({ name: () => props.name, value: () => value.value })
  return value
}
