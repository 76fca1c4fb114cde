import type { FieldDefinition } from '@/types/common'
import type { Values } from '@/utils/extFields'
import { cleanAmount } from '@/utils/number'
import { getFirstProblem } from '@/utils/validate'
import type { Problem } from '@/utils/validate'
import { checkMaximum, createAmountRule } from '../amounts'

/**
 * Cleans the amount while the user is typing. Doesn't replace amounts above the maximum, so that `checkEntry` can show
 * an error for them.
 */
export const checkInputText = (text: string) => cleanAmount(text, Infinity, 8)

/** Returns the first validation error of an income or expense. */
export function checkEntry(values: Values, fields: FieldDefinition[] = []): Problem | undefined {
  return getFirstProblem(values, [createAmountRule('money', '金额')], fields)
    ?? checkMaximum(values, 'money', '金额最大不超过')
    ?? (Number(values.money) <= 0 ? { name: 'money', msg: '金额必须大于0' } : undefined)
}
