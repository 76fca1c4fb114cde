import type { FieldValue } from '@/types/common'
import { isChoice } from '@/utils/extFields'

type Row = Record<string, any>

/**
 * Returns the values of a record's extension fields by field name. For fields with options, that is the key of the
 * selected one.
 */
function flatValues({ fieldValueList = [] }: { fieldValueList?: FieldValue[] | null }): Row {
  return Object.fromEntries((fieldValueList ?? []).map(value => [value.field_name, isChoice(value.field) ? value.the_key : value.the_value]))
}

const timesSets = (line: Row, setNum: number) => ({ num: setNum * (Number(line.num) || 0), setNum })

/** Returns a line of a bill of materials with the quantity for this number of sets. */
export const toBomLine = (line: Row, sets: number): Row => ({ ...line, ...timesSets(line, sets), ...flatValues(line) })

/**
 * Like `toBomLine`, but for material templates, where the extension fields belong to the line's goods. Doesn't change
 * the template.
 */
export const toTemplateLine = (line: Row, sets: number): Row => ({ ...line, ...timesSets(line, sets), goods: { ...line.goods, ...flatValues(line.goods ?? {}) } })
