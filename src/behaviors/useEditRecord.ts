import { onLoad } from '@dcloudio/uni-app'
import { computed, ref, toValue } from 'vue'
import type { MaybeRefOrGetter } from 'vue'
import type { ResponseEnvelope } from '@/types/common'
import { getEditorValue, prepareAssociations, toEditorValue, toSubmittedValue } from '@/utils/extFields'
import type { Values } from '@/utils/extFields'
import { mergeWithLatest } from './mergeWithLatest'
import type { BaseRecord } from './recordFlows'
import { toFormValues, useFieldsForm } from './useFieldsForm'
import { useRecord } from './useRecord'

interface Options<T> {
  detail: (params: { id: string }) => Promise<ResponseEnvelope<T>>
  /** Initial values of a new record. */
  getInitialValues?: () => Partial<T>
  /** Module of the record's extension fields. Default: none. */
  module?: MaybeRefOrGetter<string>
  /**
   * Converts a stored record to request values. Only needed for fields that the form sends under another name or in
   * another format than the record has them, because these would otherwise count as edited.
   */
  toRequestValues?: (stored: T) => Values
  /** Merges the entered values with the latest stored ones. Default: `mergeWithLatest`. */
  merge?: typeof mergeWithLatest
}

/**
 * Loads the record of an edit page by the `id` in its query, or starts a new one. `record` is undefined until the
 * record and its fields are loaded. After a failure, `load` loads what is still missing.
 */
export function useEditRecord<T extends BaseRecord>(
  { detail, getInitialValues = () => ({}), module = '', toRequestValues = () => ({}), merge = mergeWithLatest }: Options<T>,
) {
  const { fields, failed: fieldsFailed, load: loadFields, model, formModel } = useFieldsForm(module)
  const id = ref('')
  const stored = useRecord(() => detail({ id: id.value }))
  const loadRecord = async () => { model.value = await stored.load() }

  function load() {
    if (fieldsFailed.value)
      loadFields()
    if (stored.failed)
      loadRecord()
  }

  /** Returns the values that the form would send if the user hadn't edited anything. */
  function getUneditedValues(record: T): Values {
    const formValues = toFormValues(record, fields.value)
    return {
      ...record,
      ...toRequestValues(record),
      ...Object.fromEntries(prepareAssociations(fields.value ?? [])
        .map(field => [field.name, toSubmittedValue(field, getEditorValue(field, formValues))])),
    }
  }

  /** Values of earlier submissions, which may have been saved although no response arrived. */
  const attempts: Values[] = []

  /** Merges the entered values with the latest stored record, so that saving keeps changes by colleagues. */
  async function mergeLatest(entered: Values): Promise<Values> {
    if (!id.value)
      return entered
    const { data } = await detail({ id: id.value })
    const merged = merge(entered, getUneditedValues(model.value as T), getUneditedValues(data), attempts)
    attempts.push(entered)
    // If a colleague has also signed, the merged list has two signatures. Only keep the user's, which is the first.
    const signatureFields = (fields.value ?? []).filter(({ type, name }) => type === 'sign' && name in merged)
    return {
      ...merged,
      ...Object.fromEntries(signatureFields.map(field => [field.name, toSubmittedValue(field, toEditorValue(field, merged[field.name]))])),
    }
  }

  onLoad((query) => {
    id.value = query?.id ?? ''
    if (id.value)
      loadRecord()
    else
      model.value = getInitialValues()
  })

  return {
    id,
    fields: computed(() => fields.value ?? []),
    record: computed(() => model.value && (fields.value || !toValue(module)) ? formModel.value as Partial<T> : undefined),
    failed: computed(() => fieldsFailed.value || stored.failed),
    load,
    mergeLatest,
  }
}
