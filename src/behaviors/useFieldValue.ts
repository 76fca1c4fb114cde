import { shallowRef, watch } from 'vue'
import { useBoundValue, useFormField } from './useForm'

/**
 * Returns the value of a form field. It starts with the `value` prop or the value in the form's record, and is updated
 * when that changes. `accept` converts this value for the field. Its second argument is the field's current value, or
 * undefined if the page sets the field. `submitted` converts the field's value for the form.
 */
export function useFieldValue<V, T>(props: { readonly name?: string, readonly value?: V }, accept: (given: V | undefined, held?: T) => T, submitted: (value: T) => unknown = value => value) {
  const given = useBoundValue(props)
  const value = shallowRef(accept(given()))
  // Compare the content, because parents often pass a new but equal list.
  watch(() => JSON.stringify(given()), () => { value.value = accept(given(), value.value) })
  useFormField({
    name: () => props.name,
    value: () => submitted(value.value),
    set: (wanted) => { value.value = accept(wanted) },
  })
  return value
}
