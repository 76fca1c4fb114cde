import type { Row } from '@/components/selector/selectorTypes'
import type { FieldValue } from '@/types/common'
import { hasOptions } from '@/utils/extFields'

/**
 * Returns the values of a record's extension fields by field name. The value of a field with options is the key of the
 * selected option.
 */
function getFieldValues({ fieldValueList = [] }: { fieldValueList?: FieldValue[] | null }): Row {
  return Object.fromEntries((fieldValueList ?? []).map(value => [
    value.field_name,
    hasOptions(value.field) ? value.the_key : value.the_value,
  ]))
}

const multiplyQuantity = (line: Row, setCount: number) => ({ num: setCount * (Number(line.num) || 0), setNum: setCount })

/** Returns a line of a bill of materials with the quantity for `setCount` sets and its extension field values. */
export const toBomLine = (line: Row, setCount: number): Row => ({ ...line, ...multiplyQuantity(line, setCount), ...getFieldValues(line) })

/** Like `toBomLine`, but for material templates, where the extension fields belong to the line's goods. */
export function toTemplateLine(line: Row, setCount: number): Row {
  return { ...line, ...multiplyQuantity(line, setCount), goods: { ...line.goods, ...getFieldValues(line.goods ?? {}) } }
}
