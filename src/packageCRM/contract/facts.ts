import { dial } from '@/app/openers'
import type { CellLine } from '@/components/record/cells'
import { navigateTo } from '@/state/navigation'
import { term } from '@/state/terms'
import type { ContractQuotationBill, CustomerContract } from '@/types/crm'
import type { Numeric } from '@/utils/decimal'
import { parseFloatBySystem } from '@/utils/number'

/** Amounts are cut, never rounded, wherever they are shown. */
export const yuan = (money: Numeric) => `${parseFloatBySystem(money, 8)} 元`

/** The customer and whom to call there. `tabName`: where on the customer's page the record stands. */
export function partyCells({ customer, customer_id, linkman }: Partial<CustomerContract | ContractQuotationBill>, tabName: string, canTap = true): CellLine[] {
  const contact = linkman?.mobile ? `${linkman.name}(${linkman.mobile})` : linkman?.name
  return [
    { label: term('customer.name'), value: customer?.name, tap: canTap ? () => navigateTo({ url: `/packageCRM/customer/Detail?id=${customer_id}&tabName=${tabName}` }) : undefined },
    { label: '联系人', value: contact, tap: canTap ? () => dial(linkman?.mobile) : undefined },
  ]
}

export const taxName = ({ has_tax, has_tax_name }: Partial<CustomerContract> = {}) => has_tax ? has_tax_name : '未知'
