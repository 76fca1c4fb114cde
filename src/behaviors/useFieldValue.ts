import { shallowRef, watch } from 'vue'
import { useBoundValue, useFormField } from './useForm'

/**
 * Value of a form field, initialized from its `value` prop or the form's record and updated when that changes.
 * `accept` converts the given value; it also gets the current value as `held`, except when the page sets the field.
 * `submitted` converts the value for the form.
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
