import dayjs from 'dayjs'
import { computed, shallowRef, toValue, watch } from 'vue'
import type { MaybeRefOrGetter } from 'vue'
import { fieldListFind } from '@/api/common'
import type { FieldDefinition, FieldValue } from '@/types/common'
import type { Values } from '@/utils/extFields'
import { isNull, parseJson } from '@/utils/util'

const loadModule = (module: string) => fieldListFind({ module, pageSize: 1000 })

function formValue({ type }: FieldDefinition, value: unknown) {
  if (isNull(value))
    return value
  if (type === 'date' || type === 'datetime')
    return dayjs(value as string | number).valueOf()
  return type === 'file' || type === 'shot' ? parseJson(value, []) : value
}

/** A record as its form takes it in: extension values stand under the names of their fields, of options the keys. */
export function toFormValues(record: Values, fields: FieldDefinition[] = []): Values {
  const rows: FieldValue[] = record.fieldValueList ?? []
  const values = fields.map((field) => {
    const row = rows.find(({ field_name }) => field_name === field.name)
    const isChoice = field.type === 'selector' || field.type === 'multi_selector'
    return [field.name, formValue(field, row ? row[isChoice ? 'the_key' : 'the_value'] : record[field.name])]
  })
  return { ...record, ...Object.fromEntries(values) }
}

/**
 * What an edit page needs for its extension fields. Its module may change; of several modules the first is the
 * page's own. The page sets `model` to the record that it has loaded; the form gets `formModel`.
 */
export function useFieldsForm(moduleName: MaybeRefOrGetter<string | string[]>) {
  const fields = shallowRef<FieldDefinition[]>()
  const fieldsConcat = shallowRef<FieldDefinition[]>([])
  const model = shallowRef<Values>()
  const formModel = computed(() => toFormValues(model.value ?? {}, fields.value))

  async function loadOne(module: string, isWanted: () => boolean) {
    const answer = await loadModule(module).catch(() => undefined)
    if (answer?.success && isWanted())
      fields.value = answer.data
  }

  async function loadMany(modules: string[], isWanted: () => boolean) {
    const answers = await Promise.all(modules.map(loadModule)).catch(() => [])
    if (!isWanted())
      return
    fieldsConcat.value = answers.flatMap(({ success, data }) => success ? data : [])
    fields.value = fieldsConcat.value.filter(({ module }) => module === modules[0])
  }

  watch(() => toValue(moduleName), (modules, _, onCleanup) => {
    let isWanted = true
    onCleanup(() => { isWanted = false })
    if (Array.isArray(modules))
      loadMany(modules, () => isWanted)
    else if (modules)
      loadOne(modules, () => isWanted)
  }, { immediate: true })

  return { fields, fieldsConcat, model, formModel }
}
