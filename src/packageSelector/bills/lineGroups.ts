import type { FieldValue } from '@/types/common'
import { isChoice } from '@/utils/extFields'

type Row = Record<string, any>

/** What enterprises have added to a record, under keys of its own: of a choice its key. */
function flatValues({ fieldValueList = [] }: { fieldValueList?: FieldValue[] | null }): Row {
  return Object.fromEntries((fieldValueList ?? []).map(value => [value.field_name, isChoice(value.field) ? value.the_key : value.the_value]))
}

const timesSets = (line: Row, setNum: number) => ({ num: setNum * (Number(line.num) || 0), setNum })

/** A line of a bill of materials for a number of sets. */
export const toBomLine = (line: Row, sets: number): Row => ({ ...line, ...timesSets(line, sets), ...flatValues(line) })

/** The same of a template, whose lines only refer to their goods. The template itself stays as it is. */
export const toTemplateLine = (line: Row, sets: number): Row => ({ ...line, ...timesSets(line, sets), goods: { ...line.goods, ...flatValues(line.goods ?? {}) } })
