import { shallowRef, watch } from 'vue'
import { useFormField, useGiven } from './useForm'

/**
 * A field's own value: what it shows and what the form gets, also when nobody writes it back. It follows what it is
 * given as `accept` reads it, which also gets what the field has `held`, unless the page sets it anew.
 */
export function useFieldValue<V, T>(props: { readonly name?: string, readonly value?: V }, accept: (given: V | undefined, held?: T) => T, submitted: (value: T) => unknown = value => value) {
  const given = useGiven(props)
  const value = shallowRef(accept(given()))
  // Owners often hand over a new list with the same content, which is no news.
  watch(() => JSON.stringify(given()), () => { value.value = accept(given(), value.value) })
  useFormField({
    name: () => props.name,
    value: () => submitted(value.value),
    set: (wanted) => { value.value = accept(wanted) },
  })
  return value
}
