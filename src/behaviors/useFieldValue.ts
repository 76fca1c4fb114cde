import { shallowRef, watch } from 'vue'
import { useBoundValue, useFormField } from './useForm'

/**
 * Adds a field to the surrounding form and returns a ref with its value. The initial value is the `value` prop or, by
 * name, the value in the form's record. If it changes there, the ref is updated.
 *
 * `toFieldValue` converts the initial value, its updates, and values that the page sets with the form's `set`. Only for
 * updates, it also gets the field's `current` value. `toFormValue` converts the value of the field for the form.
 */
export function useFieldValue<V, T>(
  props: { readonly name?: string, readonly value?: V },
  toFieldValue: (boundValue: V | undefined, current?: T) => T,
  toFormValue: (value: T) => unknown = value => value,
) {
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
