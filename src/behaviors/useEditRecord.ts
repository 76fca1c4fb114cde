import { onLoad } from '@dcloudio/uni-app'
import { computed, ref, toValue } from 'vue'
import type { MaybeRefOrGetter } from 'vue'
import type { ResponseEnvelope } from '@/types/common'
import { prepare, readValue, toEditor, writeValue } from '@/utils/extFields'
import type { Values } from '@/utils/extFields'
import { asByNow } from './asByNow'
import type { BaseRecord } from './recordFlows'
import { toFormValues, useFieldsForm } from './useFieldsForm'
import { useRecord } from './useRecord'

interface Options<T> {
  detail: (params: { id: string }) => Promise<ResponseEnvelope<T>>
  /** What a new record starts with. */
  start?: () => Partial<T>
  /** Whose extension fields the record has, if any. */
  module?: MaybeRefOrGetter<string>
  /** What the page sends of a stored record as long as nobody has touched it, where that is not what the record has under the same key. */
  sent?: (stored: T) => Values
  /** How a change is brought up to date, where that takes more than the usual. */
  merge?: typeof asByNow
}

/**
 * What an edit page writes on: the record that its address names, or else a new one. `record` is there once everything
 * has been loaded; where something `failed`, `load` asks for that again.
 */
export function useEditRecord<T extends BaseRecord>({ detail, start = () => ({}), module = '', sent = () => ({}), merge = asByNow }: Options<T>) {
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

  function untouched(stored: T): Values {
    const own = toFormValues(stored, fields.value)
    return { ...stored, ...sent(stored), ...Object.fromEntries(prepare(fields.value ?? []).map(field => [field.name, writeValue(field, readValue(field, own))])) }
  }

  const attempts: Values[] = []

  /** What a form is about to send, with whatever colleagues have changed meanwhile and nobody has touched here. */
  async function upToDate(entered: Values): Promise<Values> {
    if (!id.value)
      return entered
    const { data } = await detail({ id: id.value })
    const changed = merge(entered, untouched(model.value as T), untouched(data), attempts)
    attempts.push(entered)
    // Where two people have signed meanwhile, the joined list has both: a signature field takes one.
    const signed = (fields.value ?? []).filter(({ type, name }) => type === 'sign' && name in changed)
    return { ...changed, ...Object.fromEntries(signed.map(field => [field.name, writeValue(field, toEditor(field, changed[field.name]))])) }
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
    upToDate,
  }
}
