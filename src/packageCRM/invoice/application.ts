import type { CustomerContract } from '@/types/crm'
import { parseJson } from '@/utils/json'
import { amountRule } from '../amounts'

export const moneyRule = amountRule('money', '开票金额')

/** The contract that an opener has written into the page's address. */
export function readContract(text: string) {
  const contract = parseJson<Partial<CustomerContract> | undefined>(text, undefined)
  return contract?.id ? contract : undefined
}
