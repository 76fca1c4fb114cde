import type { FieldDefinition, FieldValue } from '../../src/types/common'
import type { Context } from './context'
import type { Params } from './params'
import { getLinkedRecord } from './registry'

/** Returns the definitions of the enterprise's extension fields for a module. */
export function getFieldDefinitions({ store, enterpriseId }: Context, module: string) {
  return store.field.filter(field => field.module === module && field.enterprise_id === enterpriseId)
}

function toFieldValue(context: Context, { name, type, data, field_options = [] }: FieldDefinition, value: any): FieldValue {
  if (type === 'selector' || type === 'multi_selector') {
    const keys = String(value ?? '').split(',').filter(Boolean)
    const texts = keys.map(key => field_options.find(({ the_key }) => String(the_key) === key)?.the_value ?? key)
    return { field_name: name, the_value: texts.join(','), the_key: keys.join(',') }
  }
  if (type === 'association_object') {
    const record = value ? getLinkedRecord(context, JSON.parse(data ?? '{}').module, value) : null
    return { field_name: name, the_value: record?.name ?? record?.real_name ?? record?.code ?? '', association_data: record }
  }
  return { field_name: name, the_value: typeof value === 'string' ? value : JSON.stringify(value ?? '') }
}

/** Converts the `e___…` parameters of a form to stored values. Fields that the form doesn't send keep their value. */
export function readFieldValues(context: Context, module: string, params: Params, storedValues: FieldValue[] = []): FieldValue[] {
  const sentFields = getFieldDefinitions(context, module).filter(({ name }) => name in params)
  return [
    ...storedValues.filter(({ field_name }) => !sentFields.some(({ name }) => name === field_name)),
    ...sentFields.map((field) => {
      // For a value `e___5`, check sheets also send `i___5`: whether it is abnormal.
      const is_exception = params[field.name.replace('e', 'i')]
      return { ...toFieldValue(context, field, params[field.name]), ...(is_exception && { is_exception }) }
    }),
  ]
}

/** Adds the field definitions to the values, and sorts them like the definitions. */
export function addFieldDefinitions(context: Context, module: string, values: FieldValue[] = []): FieldValue[] {
  return getFieldDefinitions(context, module).flatMap((field) => {
    const value = values.find(({ field_name }) => field_name === field.name)
    return value ? [{ ...value, field }] : []
  })
}
