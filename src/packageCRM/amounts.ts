import type { Values } from '@/utils/extFields'
import type { FormRule, Problem } from '@/utils/validate'

/** What an amount of money must be, whether somebody has typed it or it was stored: there, a number, and at least `min`. */
export function amountRule(name: string, label: string, min = 0, tooSmall = `${label}最低为${min}`): FormRule {
  return { name, label, must_fill: 1, rules: { number: true, min }, messages: { number: `请输入有效的${label}`, min: tooSmall } }
}

/** An amount above what the backend can keep; `text` says so, with the limit at its end. */
export function tooLarge(values: Values, name: string, text: string, largest = 99999999): Problem | undefined {
  return Number(values[name]) > largest ? { name, msg: text + largest } : undefined
}
