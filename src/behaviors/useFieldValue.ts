import { shallowRef, watch } from 'vue'
import { useBoundValue, useFormField } from './useForm'

/**
 * Returns the value of a form field. It starts with the `value` prop or the value in the form's record, and is updated
 * when that changes. `toFieldValue` converts this value for the field. Its second argument is the field's current
 * value, or undefined if the page sets the field. `toFormValue` converts the field's value for the form.
 */
export function useFieldValue<V, T>(props: { readonly name?: string, readonly value?: V }, toFieldValue: (boundValue: V | undefined, current?: T) => T, toFormValue: (value: T) => unknown = value => value) {
  const boundValue = useBoundValue(props)
  const value = shallowRef(toFieldValue(boundValue()))
  // Compare the content, because parents often pass a new but equal list.
  watch(() => JSON.stringify(boundValue()), () => { value.value = toFieldValue(boundValue(), value.value) })
  useFormField({
    name: () => props.name,
    value: () => toFormValue(value.value),
    set: (newValue) => { value.value = toFieldValue(newValue) },
  })
  return value
}
