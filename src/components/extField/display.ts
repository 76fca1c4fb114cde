import { Enums } from '@/enums'
import type { ExtField, FieldDefinition, FieldValue } from '@/types/common'
import type { Values } from '@/utils/extFields'
// Not from the index: the page of a scanned product would also load the code for forms, which it doesn't use.
import { loadAssociationAttrData, prepareAssociations } from '@/utils/extFields/attributes'

/** Extension field of a record, with the value to show. */
export interface FieldCell {
  field: ExtField
  value: any
  isAbnormal: boolean
}

type CheckedField = FieldDefinition & Pick<FieldValue, 'is_exception'>

/** Returns the fields with their values. `record` contains the values under the names of the fields. */
export function getDetailCells(fields: CheckedField[], record: Values = {}): FieldCell[] {
  const prepared = prepareAssociations(fields, 'detail')
  const values = loadAssociationAttrData(prepared, { ...record })
  return prepared.map((field, index) => {
    const row = (record.fieldValueList as FieldValue[] | undefined)?.find(({ field_name }) => field_name === field.name)
    return { field, value: values[field.name], isAbnormal: Number(fields[index].is_exception ?? row?.is_exception) === Enums.BOOL.YES.v }
  })
}

/**
 * Like `getDetailCells`, for values that contain the definitions of their fields. `allRows` are the values of the whole
 * record, which association attributes read from.
 */
export function getScanCells(rows: FieldValue[], allRows: FieldValue[]): FieldCell[] {
  const rowsWithField = rows.filter(({ field }) => field)
  const storedValues = Object.fromEntries(rowsWithField.map(({ field_name, the_value }) => [field_name, the_value]))
  const cells = getDetailCells(rowsWithField.map(({ field, field_name }) => ({ ...field!, name: field_name })), {
    ...storedValues,
    fieldValueList: allRows,
  })
  return cells.map(cell => ({ ...cell, value: cell.value || storedValues[cell.field.name] }))
}

/**
 * Whether a file or camera field has any files. The value is a list or its JSON text. "[]" means that all files were
 * removed.
 */
export function hasFiles({ field: { type }, value }: FieldCell) {
  return ['file', 'shot'].includes(type) && Boolean(value) && !['', '[]'].includes(String(value))
}
