import { inject, onUnmounted, provide } from 'vue'
import type { InjectionKey } from 'vue'

export interface FormField {
  /** The key under which the form hands over the value; a field without a name hands over nothing. */
  name: () => string | undefined
  value: () => unknown
  /** A hidden carrier wins over an editor of the same name. */
  carrier?: boolean
  /** Why the form cannot be sent yet (an upload is running, say), or "". */
  busy?: () => string
}

interface Form {
  register: (field: FormField) => () => void
}

const formKey: InjectionKey<Form> = Symbol('form')

/** The form's side: fields anywhere below it take part in its submit under their name. */
export function useForm() {
  const fields = new Set<FormField>()
  provide(formKey, {
    register(field) {
      fields.add(field)
      return () => fields.delete(field)
    },
  })
  return {
    values() {
      const byRank = [...fields].sort((a, b) => Number(a.carrier ?? 0) - Number(b.carrier ?? 0))
      return Object.fromEntries(byRank.filter(field => field.name()).map(field => [field.name()!, field.value()]))
    },
    busy: () => [...fields].map(field => field.busy?.()).find(Boolean) ?? '',
  }
}

/** A field's side; outside of any form it does nothing. */
export function useFormField(field: FormField) {
  const leave = inject(formKey, undefined)?.register(field)
  onUnmounted(() => leave?.())
}
