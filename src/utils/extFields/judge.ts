import type { CheckItem, FieldType } from '@/types/common'
import { isChoice, isRetired, optionOf } from './values'

/** Whether the result of a check item depends on its value alone. For other items, the user selects the result. */
export const isJudgedByValue = ({ type }: { type: FieldType }) => type === 'num_ipt' || isChoice({ type })

/** Whether a new value is normal. Returns undefined if there is no rule for it. */
export function judge({ type, inspection_content_field: limits, selected, field_options = [] }: CheckItem, value: unknown): boolean | undefined {
  if (!limits || !isJudgedByValue({ type }))
    return
  if (type === 'num_ipt') {
    const lower = Number(limits.lower_limit ?? -Infinity)
    const upper = Number(limits.upper_limit ?? Infinity)
    const number = Number(value) || 0
    const hasLimits = Number.isFinite(lower) || Number.isFinite(upper)
    return hasLimits ? lower <= number && number <= upper : selected ?? true
  }
  if (!limits.exception_data)
    return
  const abnormal = limits.exception_data.split(',')
  const offered = { field_options: field_options.filter(option => !isRetired(option)) }
  return ![value].flat().some(key => abnormal.includes(optionOf(offered, key)?.the_value ?? ''))
}

/**
 * Like `judge`, for a value that was entered earlier. In the meantime, the enterprise may have changed the rule or
 * removed the selected option.
 */
export function judgeAgain(item: CheckItem, value: unknown, wasNormal: boolean) {
  const isUntouched = wasNormal && value === ''
  return isJudgedByValue(item) && !isUntouched ? judge(item, value) ?? true : wasNormal
}
