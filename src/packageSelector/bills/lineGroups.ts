import type { Row } from '@/components/selector/selectorTypes'
import type { FieldValue } from '@/types/common'
import { hasOptions } from '@/utils/extFields'

/**
 * Returns the values of a record's extension fields by field name. For fields with options, that is the key of the
 * selected one.
 */
function getFieldValues({ fieldValueList = [] }: { fieldValueList?: FieldValue[] | null }): Row {
  return Object.fromEntries((fieldValueList ?? []).map(value => [value.field_name, hasOptions(value.field) ? value.the_key : value.the_value]))
}

const multiplyQuantity = (line: Row, setNum: number) => ({ num: setNum * (Number(line.num) || 0), setNum })

/** Returns a line of a bill of materials with the quantity for this number of sets. */
export const toBomLine = (line: Row, sets: number): Row => ({ ...line, ...multiplyQuantity(line, sets), ...getFieldValues(line) })

/**
 * Like `toBomLine`, but for material templates, where the extension fields belong to the line's goods. Doesn't change
 * the template.
 */
export const toTemplateLine = (line: Row, sets: number): Row => ({ ...line, ...multiplyQuantity(line, sets), goods: { ...line.goods, ...getFieldValues(line.goods ?? {}) } })
