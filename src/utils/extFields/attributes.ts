import type { AttrData, ExtField, FieldDefinition, FieldType, FieldValue } from '@/types/common'
import { isNull } from '../util'
import { parseJson } from '../json'

export type Values = Record<string, any>

const typesWithComponent: FieldType[] = ['file', 'shot', 'banner', 'location', 'sign', 'formula', 'multi_text_ipt']

/**
 * Gives an association attribute the type of the value that it shows, if that type has its own component, such as
 * "file". Otherwise, it becomes a text field in "form" and "detail", and stays "association_attr" in "card" and "scan".
 * "scan" has no component for banners. Fields of other types are returned unchanged.
 */
export function prepareAssociation(field: FieldDefinition, mode: 'form' | 'detail' | 'card' | 'scan' = 'form'): ExtField {
  if (field.type !== 'association_attr')
    return field
  const settings = parseJson<Omit<AttrData, 'name'>>(field.data, { top_fields: '', has_fields: '', me_type: 'text_ipt' })
  const attrData = { ...settings, name: `e___${settings.top_fields}` }
  const hasComponent = typesWithComponent.includes(attrData.me_type) && !(mode === 'scan' && attrData.me_type === 'banner')
  const isTextMode = mode === 'form' || mode === 'detail'
  return {
    ...field,
    attrData,
    type: hasComponent ? attrData.me_type : isTextMode ? 'text_ipt' : 'association_attr',
    isAttr: mode === 'form',
    isAssociationAttribute: hasComponent || isTextMode,
    isAssociationAttributeType: 'association_attr',
  }
}

/** Applies `prepareAssociation` to all fields. Doesn't change `fields`, because pages still need the original types. */
export function prepareAssociations(fields: FieldDefinition[], mode?: Parameters<typeof prepareAssociation>[1]) {
  return fields.map(field => prepareAssociation(field, mode))
}

/**
 * Returns a value of a record by its key, a path of keys, or the name or ID of an extension field. For extension fields
 * with options, `column` decides whether the texts or the keys of the selected options are returned.
 */
export function getFieldValue(record: Values | null | undefined, path: string | number, column: 'the_value' | 'the_key' = 'the_value'): unknown {
  const value = record?.[path] ?? String(path).split('.').reduce<any>((current, key) => current?.[key], record)
  if (!isNull(value))
    return value
  const rows: FieldValue[] = record?.fieldValueList ?? []
  return rows.filter(row => [path, `e___${path}`].includes(row.field?.name ?? row.field_name)).pop()?.[column] ?? value
}

/** Returns the value that an association attribute shows of the linked record, or "" if it is missing. */
export function getAttributeValue({ has_fields }: Pick<AttrData, 'has_fields'>, record: Values | null | undefined): any {
  const value = getFieldValue(record, has_fields)
  return isNull(value) ? '' : value
}

/** Returns the record that is linked by an association object field. */
export function getLinkedRecord(values: Values | undefined, name: string): Values | undefined | null {
  return (values?.fieldValueList as FieldValue[] | undefined)?.find(({ field_name }) => field_name === name)?.association_data
}

/** Returns the record from which an association attribute reads its value. */
export function getAttributeSource({ sys_obj, name }: AttrData, record: Values): Values | undefined | null {
  return sys_obj ? record[sys_obj] ?? {} : getLinkedRecord(record, name)
}

/**
 * Converts a text to a number if that doesn't change its characters: "00123" and long IDs stay texts. Empty values
 * become 0.
 */
export function parseExactNumber(value: unknown) {
  if (String(value ?? '').trim() === '')
    return 0
  const number = Number(value)
  return typeof value === 'string' && Number.isFinite(number) && String(number) === value ? number : value
}

/** Adds the values of association attributes to the record. Call `prepareAssociations` on the fields first. */
export function loadAssociationAttrData<T extends Values>(fields: ExtField[], record: T): T {
  for (const { name, attrData } of fields) {
    if (!attrData)
      continue
    const source = getAttributeSource(attrData, record)
    if (source)
      (record as Values)[name] = parseExactNumber(getAttributeValue(attrData, source))
  }
  return record
}
