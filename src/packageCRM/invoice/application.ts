import type { CustomerContract } from '@/types/crm'
import { parseJson } from '@/utils/json'

/** An amount is cleaned while it is typed, so it can only be missing. */
export const moneyRule = { name: 'money', label: '开票金额', must_fill: 1 }

/** The contract that an opener has written into the page's address. */
export function readContract(text: string) {
  const contract = parseJson<Partial<CustomerContract> | undefined>(text, undefined)
  return contract?.id ? contract : undefined
}
