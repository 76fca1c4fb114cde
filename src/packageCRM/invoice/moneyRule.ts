import { amountRule } from '../amounts'

export const moneyRule = amountRule('money', '开票金额')
