import type { ExtField, FieldValue } from '@/types/common'
import { parseJson } from '../json'
import { getFieldValue, parseExactNumber } from './attributes'
import type { Values } from './attributes'
import { hasOptions, splitTexts, toEditorValue } from './values'

interface FillRule {
  /**
   * Set if the value comes from a standard record of the form, such as the customer or the goods. Otherwise it comes
   * from the record that the user selects in another extension field.
   */
  is_sys?: unknown
  /** `parent_id` is the kind of record, such as "customer", or the ID of the field that links to the record. */
  field?: { key: string | number, parent_id: string | number }
}

/** Whether there is a value to copy. 0 counts as missing. */
const hasValue = (value: unknown) => parseExactNumber(value) !== 0

/**
 * Returns the keys of the options with these texts, because fields of other modules can have other keys for the same
 * texts.
 */
function findKeysByText({ type, field_options = [] }: ExtField, text: unknown) {
  const texts = type === 'selector' ? [String(text)] : splitTexts(field_options, String(text))
  return field_options.filter(({ the_value }) => texts.includes(String(the_value))).map(({ the_key }) => the_key)
}

function getRuleValue(field: ExtField, rule: Required<FillRule>, source: Values) {
  const { key } = rule.field
  // For multi-select fields, rules without `is_sys` copy the keys of the options instead of matching their texts.
  if (field.type === 'multi_selector') {
    return rule.is_sys
      ? findKeysByText(field, getFieldValue(source, key)).map(String)
      : toEditorValue(field, getFieldValue(source, key, 'the_key')) || undefined
  }
  const value = getFieldValue(source, key)
  return field.type === 'selector' ? findKeysByText(field, value)[0] : toEditorValue(field, value)
}

/**
 * Returns the value that a field copies from a selected record, in the format of its editor. Returns undefined if there
 * is nothing to copy from this record, or [] to clear a multi-select field.
 */
export function getFillValue(field: ExtField, source: Values, sourceName: string): unknown {
  const rule = parseJson<FillRule>(field.auto_fill_rule, {})
  if (rule.field) {
    const sourceOfRule = rule.is_sys ? rule.field.parent_id : `e___${rule.field.parent_id}`
    const value = String(sourceOfRule) === sourceName ? getRuleValue(field, rule as Required<FillRule>, source) : undefined
    return Array.isArray(value) || hasValue(value) ? value : undefined
  }
  if (field.attrData?.sys_obj !== sourceName)
    return
  const value = toEditorValue(field, getFieldValue(source, field.attrData.has_fields))
  return hasValue(value) ? value : undefined
}

/**
 * Returns the value of the goods' extension field with the same label. `rows` are the field values of the goods.
 * Returns undefined if `field` has its own rule, or if the goods' field has options, because their keys differ between
 * modules.
 */
export function getValueBySameLabel(field: ExtField, rows: FieldValue[] = []): unknown {
  if (field.auto_fill_rule)
    return
  const row = rows.filter(({ field: source }) => source?.label === field.label && !hasOptions(source)).pop()
  return row && row.the_value !== '' ? toEditorValue(field, row.the_value) : undefined
}
