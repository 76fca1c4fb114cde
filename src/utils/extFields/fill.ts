import type { ExtField, FieldOption, FieldValue } from '@/types/common'
import { parseJson } from '../json'
import { lookUp, readNumber } from './attributes'
import type { Values } from './attributes'
import { isChoice, toEditor } from './values'

interface FillRule {
  /**
   * Set if the value comes from a record that the form's record belongs to, such as its customer. Otherwise it comes
   * from a record that another field links to.
   */
  is_sys?: unknown
  field?: { key: string, parent_id: string | number }
}

const hasValue = (value: unknown) => readNumber(value) !== 0

/**
 * Returns the keys of the options with these texts. The keys of the source can't be used, because they differ between
 * modules.
 */
function keysOfTexts({ type, field_options = [] }: ExtField, text: unknown) {
  // Several texts are joined by ",". They can't be split, because a text can contain "," too.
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

/**
 * Returns the value that a field copies from a selected record, in the format of its editor. Returns undefined if the
 * field should stay unchanged.
 */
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

/**
 * Returns the value of the goods' field that has the same label. Skips fields with options, because their keys differ
 * between modules.
 */
export function sameLabelFill(field: ExtField, rows: FieldValue[] = []): unknown {
  if (field.auto_fill_rule)
    return
  const row = rows.filter(({ field: source }) => source?.label === field.label && !isChoice(source)).pop()
  return row && row.the_value !== '' ? toEditor(field, row.the_value) : undefined
}
