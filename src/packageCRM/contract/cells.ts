import { dial } from '@/app/openActions'
import type { CellLine } from '@/components/record/cells'
import { navigateTo } from '@/state/navigation'
import { $auth } from '@/state/permissions'
import { term } from '@/state/terms'
import type { ContractQuotationBill, CustomerContract } from '@/types/crm'
import type { Numeric } from '@/utils/decimal'
import { parseFloatBySystem } from '@/utils/number'

/** Formats an amount of money with at most `decimals` decimals. The rest is cut off, not rounded. */
export const formatMoney = (money: Numeric, decimals = 8) => `${parseFloatBySystem(money, decimals)} 元`

/** Returns a row with the name of the customer. A tap opens the customer, with the tab `tabName`. */
export function getCustomerCell(
  { customer, customer_id }: { customer?: { name?: string } | null, customer_id?: number } = {},
  tabName = '',
  canTap = true,
): CellLine {
  const url = `/packageCRM/customer/Detail?id=${customer_id}${tabName && `&tabName=${tabName}`}`
  return { label: term('customer.name'), value: customer?.name, tap: canTap ? () => navigateTo({ url }) : undefined }
}

/** Returns a row with the contract number. If the user has permission, a tap opens the contract. */
export function getContractCell({ customer_contract }: { customer_contract?: { id: number, code: string } | null }): CellLine {
  const url = `/packageCRM/contract/Detail?id=${customer_contract?.id}`
  return {
    label: '合同编号',
    value: customer_contract?.code,
    tap: $auth('customerContract.contractDetailView') ? () => navigateTo({ url }) : undefined,
  }
}

/** Returns a row with the customer and one with the contact. A tap on the contact starts a phone call. */
export function getPartyCells(document: Partial<CustomerContract | ContractQuotationBill>, tabName: string, canTap = true): CellLine[] {
  const { linkman } = document
  const contact = linkman?.mobile ? `${linkman.name}(${linkman.mobile})` : linkman?.name
  return [
    getCustomerCell(document, tabName, canTap),
    { label: '联系人', value: contact, tap: canTap ? () => dial(linkman?.mobile) : undefined },
  ]
}

export const getTaxName = ({ has_tax, has_tax_name }: Partial<CustomerContract> = {}) => has_tax ? has_tax_name : '未知'
