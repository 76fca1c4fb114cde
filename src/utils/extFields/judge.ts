import type { CheckItem, FieldType } from '@/types/common'
import { isChoice, isRetired, optionOf } from './values'

/** The value alone says whether these are normal; of the others a person says it. */
export const isJudgedByValue = ({ type }: { type: FieldType }) => type === 'num_ipt' || isChoice({ type })

/** Whether a value that was just entered is normal; undefined where nothing says so. */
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

/** The same for a value that was entered earlier: the enterprise may have changed the rule since, or withdrawn the answer. */
export function judgeAgain(item: CheckItem, value: unknown, wasNormal: boolean) {
  const isUntouched = wasNormal && value === ''
  return isJudgedByValue(item) && !isUntouched ? judge(item, value) ?? true : wasNormal
}
