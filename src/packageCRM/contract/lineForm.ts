import { getAssociationDataDetail } from '@/api/common'
import { getSelectedKeys } from '@/behaviors/useFieldsForm'
import type { FieldDefinition, FieldValue } from '@/types/common'
import { findOption, hasOptions } from '@/utils/extFields'
import type { Values } from '@/utils/extFields'
import { parseJson } from '@/utils/json'
import type { GoodsLine } from './goodsLines'

const isLinkField = (field?: FieldDefinition) => field?.type === 'association_object'

function getOptionTexts(field: FieldDefinition, keys: unknown) {
  return String(keys).split(',').flatMap(key => findOption(field, key)?.the_value ?? []).join(',')
}

/** Returns the value of a field that links to a record. Loads the record if it isn't the stored one. */
async function loadLink(id: unknown, the_value: string, field: FieldDefinition, previous?: FieldValue): Promise<FieldValue> {
  if (previous && String(previous.association_data?.id ?? '') === String(id))
    return previous
  const { module = '' } = parseJson<{ module?: string }>(field.data, {})
  const loadRecord = () => getAssociationDataDetail({ id, module }).catch((reason) => {
    // Users without permission to see the record can still select it.
    if (reason?.success === false)
      return { data: {} }
    throw reason
  })
  return { field_name: field.name, field, the_value, association_data: id ? { id, ...(await loadRecord()).data } : null }
}

/** Returns the initial values of the form. Adds the keys of selected options if only their texts are stored. */
export function toFormRecord(line: GoodsLine, fields: FieldDefinition[]): Values {
  const record: Values = line
  const getKeys = (field: FieldDefinition) =>
    getSelectedKeys(field, { the_key: record[field.name], the_value: line.goodsFields?.[field.name] ?? '' })
  return { ...record, ...Object.fromEntries(fields.filter(hasOptions).map(field => [field.name, getKeys(field)])) }
}

/**
 * Returns the line with the values that the user has entered in its extension fields. `labels` has the names of linked
 * records, by field name.
 */
export async function applyFieldValues(line: GoodsLine, values: Values, fields: FieldDefinition[], labels: Values): Promise<GoodsLine> {
  const entered = fields.filter(({ name }) => values[name] !== undefined && values[name] !== null)
  const rows = line.fieldValueList ?? []
  const links = await Promise.all(entered.filter(isLinkField).map(field =>
    loadLink(values[field.name], labels[field.name], field, rows.find(({ field_name }) => field_name === field.name))))
  return {
    ...line,
    ...Object.fromEntries(entered.map(({ name }) => [name, values[name]])),
    ...Object.fromEntries(links.map(({ field_name, the_value }) => [field_name, the_value])),
    goodsFields: Object.fromEntries(entered.filter(hasOptions).map(field => [field.name, getOptionTexts(field, values[field.name])])),
    fieldValueList: [...rows.filter(({ field_name }) => !links.some(link => link.field_name === field_name)), ...links],
  }
}

/**
 * Converts a line for requests: fields that link to a record contain its ID instead of its name. They are omitted if the
 * record was deleted, so that the backend keeps the link.
 */
export function toRequestLine(line: GoodsLine): GoodsLine {
  const links = (line.fieldValueList ?? []).filter(({ field }) => isLinkField(field))
  return {
    ...line,
    ...Object.fromEntries(links.map(({ field_name, the_value, association_data }) => [
      field_name,
      association_data?.id ?? (the_value ? undefined : ''),
    ])),
  }
}
