import type { Values } from '@/utils/extFields'
import type { FormRule, Problem } from '@/utils/validate'

/** Returns the rule for a required amount of at least `min`. `minMessage` is the error message for smaller ones. */
export function createAmountRule(name: string, label: string, min = 0, minMessage = `${label}最低为${min}`): FormRule {
  return { name, label, must_fill: 1, rules: { number: true, min }, messages: { number: `请输入有效的${label}`, min: minMessage } }
}

/** Returns an error if the amount is above the limit of the backend. The limit is appended to `message`. */
export function checkMaximum(values: Values, name: string, message: string, max = 99999999): Problem | undefined {
  return Number(values[name]) > max ? { name, msg: message + max } : undefined
}
