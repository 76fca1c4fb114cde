import dayjs from 'dayjs'
import { computed, shallowRef, toValue, watch } from 'vue'
import type { MaybeRefOrGetter } from 'vue'
import { loadExtensionFields } from '@/api/common'
import type { FieldDefinition, FieldValue } from '@/types/common'
import { hasOptions, splitTexts } from '@/utils/extFields'
import type { Values } from '@/utils/extFields'
import { isNull } from '@/utils/util'
import { parseJson } from '@/utils/json'
import { reloadAfterRejection } from './onShowOrChange'
import { useAsyncData } from './useAsyncData'

function toFormValue({ type }: FieldDefinition, value: unknown) {
  if (isNull(value))
    return value
  if (type === 'date' || type === 'datetime')
    return dayjs(value as string | number).valueOf()
  return type === 'file' || type === 'shot' ? parseJson(value, []) : value
}

/** Returns the keys of the selected options, joined by ",". If only their texts are stored, looks up the keys. */
export function getSelectedKeys(
  { type, field_options = [] }: FieldDefinition,
  { the_key, the_value = '' }: Pick<FieldValue, 'the_key' | 'the_value'>,
) {
  const texts = type === 'selector' ? [the_value] : splitTexts(field_options, the_value)
  return the_key || texts.map(text => field_options.find(option => option.the_value === text)?.the_key ?? text).join()
}

/** Converts a record to form values: adds each extension field under its name, with option keys instead of texts. */
export function toFormValues(record: Values, fields: FieldDefinition[] = []): Values {
  const storedValues: FieldValue[] = record.fieldValueList ?? []
  const values = fields.map((field) => {
    const storedValue = storedValues.find(({ field_name }) => field_name === field.name)
    return [
      field.name,
      toFormValue(field, storedValue
        ? hasOptions(field) ? getSelectedKeys(field, storedValue) : storedValue.the_value
        : record[field.name]),
    ]
  })
  return { ...record, ...Object.fromEntries(values) }
}

/**
 * Loads the extension fields of an edit page, again whenever `moduleName` changes. Set `model` to the loaded record and
 * pass `formModel` to the form. With several modules, `fields` only has the fields of the first one, and `fieldsConcat`
 * has the fields of all. If `failed` is set, call `load` to retry.
 */
export function useFieldsForm(moduleName: MaybeRefOrGetter<string | string[]>) {
  const modules = () => [toValue(moduleName)].flat().filter(Boolean)
  const { data, failed, load: loadFields } = useAsyncData(async () =>
    (await Promise.all(modules().map(loadExtensionFields))).flatMap(({ data }) => data))
  const fields = computed(() => modules().length > 1 ? data.value?.filter(({ module }) => module === modules()[0]) : data.value)
  const fieldsConcat = computed(() => data.value ?? [])
  const model = shallowRef<Values>()
  const formModel = computed(() => toFormValues(model.value ?? {}, fields.value))

  const load = () => { modules().length && loadFields() }
  watch(() => toValue(moduleName), load, { immediate: true })
  reloadAfterRejection(load)

  return { fields, fieldsConcat, failed, load, model, formModel }
}
