import { onLoad } from '@dcloudio/uni-app'
import { computed, ref, toValue } from 'vue'
import type { MaybeRefOrGetter } from 'vue'
import type { BaseRecord } from './recordFlows'
import type { ResponseEnvelope } from '@/types/common'
import { useFieldsForm } from './useFieldsForm'
import { useRecord } from './useRecord'

interface Options<T> {
  detail: (params: { id: string }) => Promise<ResponseEnvelope<T>>
  /** What a new record starts with. */
  start?: () => Partial<T>
  /** Whose extension fields the record has, if any. */
  module?: MaybeRefOrGetter<string>
}

/**
 * What an edit page writes on: the record that its address names, or else a new one. `record` is there once everything
 * has been loaded; where something `failed`, `load` asks for that again.
 */
export function useEditRecord<T extends BaseRecord>({ detail, start = () => ({}), module = '' }: Options<T>) {
  const { fields, failed: isWithoutFields, load: loadFields, model, formModel } = useFieldsForm(module)
  const id = ref('')
  const stored = useRecord(() => detail({ id: id.value }))
  const loadRecord = async () => { model.value = await stored.load() }

  function load() {
    if (isWithoutFields.value)
      loadFields()
    if (stored.failed)
      loadRecord()
  }

  onLoad((query) => {
    id.value = query?.id ?? ''
    if (id.value)
      loadRecord()
    else
      model.value = start()
  })

  return {
    id,
    fields: computed(() => fields.value ?? []),
    record: computed(() => model.value && (fields.value || !toValue(module)) ? formModel.value as Partial<T> : undefined),
    failed: computed(() => isWithoutFields.value || stored.failed),
    load,
  }
}
