import type { ExtField, FieldDefinition, FieldValue } from '@/types/common'
import { loadAssociationAttrData, prepare } from '@/utils/extFields'
import type { Values } from '@/utils/extFields'

/** One extension field of a record as it is shown. */
export interface FieldCell {
  field: ExtField
  value: any
  isAbnormal: boolean
}

type CheckedField = FieldDefinition & Pick<FieldValue, 'is_exception'>

/** The fields of a record that carries each value under the field's name. */
export function detailCells(fields: CheckedField[], record: Values = {}): FieldCell[] {
  const prepared = prepare(fields, 'detail')
  const values = loadAssociationAttrData(prepared, { ...record })
  return prepared.map((field, index) => {
    const row = (record.fieldValueList as FieldValue[] | undefined)?.find(({ field_name }) => field_name === field.name)
    return { field, value: values[field.name], isAbnormal: Number(fields[index].is_exception ?? row?.is_exception) === 1 }
  })
}

/** Value rows that bring their own definitions; `all` are the rows of the whole record, to which attributes refer. */
export function scanCells(rows: FieldValue[], all: FieldValue[]): FieldCell[] {
  const own = rows.filter(({ field }) => field)
  const stored = Object.fromEntries(own.map(({ field_name, the_value }) => [field_name, the_value]))
  const cells = detailCells(own.map(({ field, field_name }) => ({ ...field!, name: field_name })), { ...stored, fieldValueList: all })
  return cells.map(cell => ({ ...cell, value: cell.value || stored[cell.field.name] }))
}

/** File and picture fields hold lists or their JSON texts; an emptied one is "[]". */
export function hasFiles({ field: { type }, value }: FieldCell) {
  return ['file', 'shot'].includes(type) && Boolean(value) && !['', '[]'].includes(String(value))
}
