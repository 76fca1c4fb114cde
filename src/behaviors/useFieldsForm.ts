import dayjs from 'dayjs'
import { computed, shallowRef, toValue, watch } from 'vue'
import type { MaybeRefOrGetter } from 'vue'
import { fieldsOf } from '@/api/common'
import type { FieldDefinition, FieldValue } from '@/types/common'
import { isChoice } from '@/utils/extFields'
import type { Values } from '@/utils/extFields'
import { isNull } from '@/utils/util'
import { parseJson } from '@/utils/json'
import { onRefusal } from './onNews'
import { useLoaded } from './useLoaded'

function formValue({ type }: FieldDefinition, value: unknown) {
  if (isNull(value))
    return value
  if (type === 'date' || type === 'datetime')
    return dayjs(value as string | number).valueOf()
  return type === 'file' || type === 'shot' ? parseJson(value, []) : value
}

/** The keys of what was chosen. It may have been typed, before the enterprise made the field a choice. */
function keysOf({ type, field_options = [] }: FieldDefinition, { the_key, the_value = '' }: FieldValue) {
  const texts = type === 'selector' ? [the_value] : the_value.split(',')
  return the_key || texts.map(text => field_options.find(option => option.the_value === text)?.the_key ?? text).join()
}

/** A record as its form takes it in: extension values stand under the names of their fields, of options the keys. */
export function toFormValues(record: Values, fields: FieldDefinition[] = []): Values {
  const rows: FieldValue[] = record.fieldValueList ?? []
  const values = fields.map((field) => {
    const row = rows.find(({ field_name }) => field_name === field.name)
    return [field.name, formValue(field, row ? isChoice(field) ? keysOf(field, row) : row.the_value : record[field.name])]
  })
  return { ...record, ...Object.fromEntries(values) }
}

/**
 * What an edit page needs for its extension fields. Its module may change; of several modules the first is the
 * page's own. The page sets `model` to the record that it has loaded; the form gets `formModel`. Where `failed` says
 * that there are no fields, the page offers to `load` them again.
 */
export function useFieldsForm(moduleName: MaybeRefOrGetter<string | string[]>) {
  const modules = () => [toValue(moduleName)].flat().filter(Boolean)
  const { data, failed, load: ask } = useLoaded(async () => (await Promise.all(modules().map(fieldsOf))).flatMap(({ data }) => data))
  const fields = computed(() => modules().length > 1 ? data.value?.filter(({ module }) => module === modules()[0]) : data.value)
  const fieldsConcat = computed(() => data.value ?? [])
  const model = shallowRef<Values>()
  const formModel = computed(() => toFormValues(model.value ?? {}, fields.value))

  /** A page may not know its module yet, or have none. */
  const load = () => { modules().length && ask() }
  watch(() => toValue(moduleName), load, { immediate: true })
  onRefusal(load)

  return { fields, fieldsConcat, failed, load, model, formModel }
}
