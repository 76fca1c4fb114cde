import type { FieldDefinition } from '@/types/common'
import type { Values } from '@/utils/extFields'
import { cleanAmount } from '@/utils/number'
import { firstProblem } from '@/utils/validate'
import type { Problem } from '@/utils/validate'
import { amountRule, tooLarge } from '../amounts'

/** Cleans an amount while it is typed, like any other; one that is too large stays as it is, to be refused. */
export const checkInputText = (typed: string) => cleanAmount(typed, Infinity, 8)

/** What is wrong with money that came in or went out. */
export function entryProblem(values: Values, fields: FieldDefinition[] = []): Problem | undefined {
  return firstProblem(values, [amountRule('money', '金额')], fields)
    ?? tooLarge(values, 'money', '金额最大不超过')
    ?? (Number(values.money) <= 0 ? { name: 'money', msg: '金额必须大于0' } : undefined)
}
