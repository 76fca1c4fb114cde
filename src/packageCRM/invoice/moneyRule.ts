import { createAmountRule } from '../amounts'

export const moneyRule = createAmountRule('money', '开票金额')
