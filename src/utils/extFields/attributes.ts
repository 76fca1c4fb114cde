import type { AttrData, ExtField, FieldDefinition, FieldType, FieldValue } from '@/types/common'
import { isNull } from '../util'
import { parseJson } from '../json'

export type Values = Record<string, any>

const ownTypes: FieldType[] = ['file', 'shot', 'banner', 'location', 'sign', 'formula', 'multi_text_ipt']

/**
 * An association attribute takes the type of what it shows; other fields stay as they are.
 * - "form" and "detail" draw every attribute without a drawing of its own as a line of text,
 * - "card" leaves it an attribute,
 * - "scan" does so with banners, too.
 */
export function prepareAssociation(field: FieldDefinition, mode: 'form' | 'detail' | 'card' | 'scan' = 'form'): ExtField {
  if (field.type !== 'association_attr')
    return field
  const settings = parseJson<Omit<AttrData, 'name'>>(field.data, { top_fields: '', has_fields: '', me_type: 'text_ipt' })
  const attrData = { ...settings, name: `e___${settings.top_fields}` }
  const hasDrawing = ownTypes.includes(attrData.me_type) && !(mode === 'scan' && attrData.me_type === 'banner')
  const asText = mode === 'form' || mode === 'detail'
  return {
    ...field,
    attrData,
    type: hasDrawing ? attrData.me_type : asText ? 'text_ipt' : 'association_attr',
    isAttr: mode === 'form',
    isAssociationAttribute: hasDrawing || asText,
    isAssociationAttributeType: 'association_attr',
  }
}

/** Copies, because the page goes on asking its own definitions for their types. */
export function prepare(fields: FieldDefinition[], mode?: Parameters<typeof prepareAssociation>[1]) {
  return fields.map(field => prepareAssociation(field, mode))
}

/** What a record holds under a key, a path of keys or an extension field's name; of chosen options their texts or their keys. */
export function lookUp(record: Values | null | undefined, path: string, column: 'the_value' | 'the_key' = 'the_value'): unknown {
  const value = record?.[path] ?? path.split('.').reduce<any>((at, key) => at?.[key], record)
  if (!isNull(value))
    return value
  const rows: FieldValue[] = record?.fieldValueList ?? []
  return rows.filter(row => [path, `e___${path}`].includes(row.field?.name ?? row.field_name)).pop()?.[column] ?? value
}

/** What an attribute shows of the record it is taken from; "" when that has nothing to show. */
export function resolveAttribute({ has_fields }: Pick<AttrData, 'has_fields'>, record: Values | null | undefined): any {
  const value = lookUp(record, has_fields)
  return isNull(value) ? '' : value
}

/** The record that an association object field links to. */
export function linkedRecord(values: Values | undefined, name: string): Values | undefined | null {
  return (values?.fieldValueList as FieldValue[] | undefined)?.find(({ field_name }) => field_name === name)?.association_data
}

/** Nothing reads as 0. A text becomes a number only if it says the same afterwards: "00123" and long ids stay texts. */
export function readNumber(value: unknown) {
  if (String(value ?? '').trim() === '')
    return 0
  const number = Number(value)
  return typeof value === 'string' && Number.isFinite(number) && String(number) === value ? number : value
}

/** Writes what its association attributes show into a record, under their names. The fields must be prepared. */
export function loadAssociationAttrData<T extends Values>(fields: ExtField[], record: T): T {
  for (const { name, attrData } of fields) {
    if (!attrData)
      continue
    const source = attrData.sys_obj ? record[attrData.sys_obj] ?? {} : linkedRecord(record, attrData.name)
    if (source)
      (record as Values)[name] = readNumber(resolveAttribute(attrData, source))
  }
  return record
}
