import type { ExtField, FieldOption, FieldValue } from '@/types/common'
import { parseJson } from '../json'
import { lookUp, readNumber } from './attributes'
import type { Values } from './attributes'
import { isChoice, toEditor } from './values'

interface FillRule {
  /** The source is a record that the form's record belongs to, such as its customer, not one linked by a field. */
  is_sys?: unknown
  field?: { key: string, parent_id: string | number }
}

const hasValue = (value: unknown) => readNumber(value) !== 0

/** Options are matched by their texts, as records of different modules number them differently. */
function keysOfTexts({ type, field_options = [] }: ExtField, text: unknown) {
  // Several come joined by commas, which a name may have, too.
  const isNamed = ({ the_value }: FieldOption) => type === 'selector' ? String(text) === String(the_value) : `,${text},`.includes(`,${the_value},`)
  return field_options.filter(isNamed).map(({ the_key }) => the_key)
}

function fillByRule(field: ExtField, rule: Required<FillRule>, source: Values) {
  const { key } = rule.field
  if (field.type === 'multi_selector')
    return rule.is_sys ? keysOfTexts(field, lookUp(source, key)).map(String) : toEditor(field, lookUp(source, key, 'the_key')) || undefined
  const value = lookUp(source, key)
  return field.type === 'selector' ? keysOfTexts(field, value)[0] : toEditor(field, value)
}

/** What a chosen record puts into a field, as the field's editor holds it; undefined leaves the field alone. */
export function applyFill(field: ExtField, source: Values, sourceName: string): unknown {
  const rule = parseJson<FillRule>(field.auto_fill_rule, {})
  if (rule.field) {
    const wanted = rule.is_sys ? rule.field.parent_id : `e___${rule.field.parent_id}`
    const value = String(wanted) === sourceName ? fillByRule(field, rule as Required<FillRule>, source) : undefined
    return Array.isArray(value) || hasValue(value) ? value : undefined
  }
  if (field.attrData?.sys_obj !== sourceName)
    return
  const value = toEditor(field, lookUp(source, field.attrData.has_fields))
  return hasValue(value) ? value : undefined
}

/** What goods hand to a field of the same label. Options are left out: their keys mean something else there. */
export function sameLabelFill(field: ExtField, rows: FieldValue[] = []): unknown {
  if (field.auto_fill_rule)
    return
  const row = rows.filter(({ field: source }) => source?.label === field.label && !isChoice(source)).pop()
  return row && row.the_value !== '' ? toEditor(field, row.the_value) : undefined
}
