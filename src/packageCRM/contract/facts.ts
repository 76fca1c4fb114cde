import { dial } from '@/app/openers'
import type { CellLine } from '@/components/record/cells'
import { navigateTo } from '@/state/navigation'
import { $auth } from '@/state/rights'
import { term } from '@/state/terms'
import type { ContractQuotationBill, CustomerContract } from '@/types/crm'
import type { Numeric } from '@/utils/decimal'
import { parseFloatBySystem } from '@/utils/number'

/** Amounts are cut, never rounded, wherever they are shown. */
export const yuan = (money: Numeric, digits = 8) => `${parseFloatBySystem(money, digits)} 元`

/** Leads to the customer of a record. `tabName`: where on the customer's page the record stands. */
export function customerCell({ customer, customer_id }: { customer?: { name?: string } | null, customer_id?: number } = {}, tabName = '', canTap = true): CellLine {
  const url = `/packageCRM/customer/Detail?id=${customer_id}${tabName && `&tabName=${tabName}`}`
  return { label: term('customer.name'), value: customer?.name, tap: canTap ? () => navigateTo({ url }) : undefined }
}

/** Leads to the contract of a record, for those who may see it. */
export function contractCell({ customer_contract }: { customer_contract?: { id: number, code: string } | null }): CellLine {
  const url = `/packageCRM/contract/Detail?id=${customer_contract?.id}`
  return { label: '合同编号', value: customer_contract?.code, tap: $auth('customerContract.contractDetailView') ? () => navigateTo({ url }) : undefined }
}

/** The customer and whom to call there. */
export function partyCells(document: Partial<CustomerContract | ContractQuotationBill>, tabName: string, canTap = true): CellLine[] {
  const { linkman } = document
  const contact = linkman?.mobile ? `${linkman.name}(${linkman.mobile})` : linkman?.name
  return [
    customerCell(document, tabName, canTap),
    { label: '联系人', value: contact, tap: canTap ? () => dial(linkman?.mobile) : undefined },
  ]
}

export const taxName = ({ has_tax, has_tax_name }: Partial<CustomerContract> = {}) => has_tax ? has_tax_name : '未知'
