import type { Values } from '@/utils/extFields'
import type { FormRule, Problem } from '@/utils/validate'

/** Returns the rule for a required amount of at least `min`. `tooSmall` is the error message for smaller ones. */
export function amountRule(name: string, label: string, min = 0, tooSmall = `${label}最低为${min}`): FormRule {
  return { name, label, must_fill: 1, rules: { number: true, min }, messages: { number: `请输入有效的${label}`, min: tooSmall } }
}

/** Returns an error if the amount is above the limit of the backend. The limit is appended to `text`. */
export function tooLarge(values: Values, name: string, text: string, largest = 99999999): Problem | undefined {
  return Number(values[name]) > largest ? { name, msg: text + largest } : undefined
}
