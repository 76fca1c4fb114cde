import type { FieldDefinition } from '@/types/common'
import type { Values } from '@/utils/extFields'
import { firstProblem } from '@/utils/validate'
import type { Problem } from '@/utils/validate'

const largest = 99999999

const moneyRule = {
  name: 'money',
  label: '金额',
  must_fill: 1,
  rules: { number: true, min: 0 },
  messages: { number: '请输入有效的金额', min: '金额最低为0' },
}

/** Cleans an amount while it is typed: digits, one point and up to 8 decimals. */
export const checkInputText = (typed: string) => /^\.*(\d+(?:\.\d{0,8})?)/.exec(typed)?.[1] ?? ''

/** What is wrong with money that came in or went out. */
export function entryProblem(values: Values, fields: FieldDefinition[] = []): Problem | undefined {
  const amount = Number(values.money)
  return firstProblem(values, [moneyRule], fields)
    ?? (amount > largest ? { name: 'money', msg: `金额最大不超过${largest}` } : undefined)
    ?? (amount <= 0 ? { name: 'money', msg: '金额必须大于0' } : undefined)
}
