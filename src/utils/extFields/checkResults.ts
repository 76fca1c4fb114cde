import type { CheckItem, FieldType } from '@/types/common'
import { isNull } from '../util'
import { findOption, hasOptions, isRemovedOption, splitTexts } from './values'

/** Whether the form determines the result of a check item from its value. Otherwise, the user selects the result. */
export const hasAutomaticResult = ({ type }: { type: FieldType }) => type === 'num_ipt' || hasOptions({ type })

/**
 * Whether a new value is normal. Returns undefined if there is no rule for it. Missing numbers are normal, and numbers
 * without limits keep their previous result.
 */
export function isNormalValue(
  { type, inspection_content_field: rule, selected, field_options = [] }: CheckItem,
  value: unknown,
): boolean | undefined {
  if (!rule || !hasAutomaticResult({ type }))
    return
  if (type === 'num_ipt') {
    if (isNull(value))
      return true
    const lower = Number(rule.lower_limit ?? -Infinity)
    const upper = Number(rule.upper_limit ?? Infinity)
    const entered = Number(value) || 0
    const hasLimits = Number.isFinite(lower) || Number.isFinite(upper)
    return hasLimits ? lower <= entered && entered <= upper : selected ?? true
  }
  if (!rule.exception_data)
    return
  const availableOptions = field_options.filter(option => !isRemovedOption(option))
  const abnormal = splitTexts(availableOptions, rule.exception_data)
  return ![value].flat().some(key => abnormal.includes(findOption({ field_options: availableOptions }, key)?.the_value ?? ''))
}

/**
 * Like `isNormalValue`, for a value that was entered earlier. In the meantime, the enterprise may have changed the rule
 * or removed the selected option.
 */
export function isStillNormal(item: CheckItem, value: unknown, wasNormal: boolean) {
  return hasAutomaticResult(item) ? isNormalValue(item, value) ?? true : wasNormal
}
