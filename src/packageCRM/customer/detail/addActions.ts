import { openPage } from '@/behaviors/pageChannel'
import { $auth } from '@/state/permissions'
import { label } from '@/state/terms'
import type { CustomerDetail } from '@/types/crm'

/** Button below a tab of the customer page that creates a related record. */
interface AddAction {
  title: string
  /** Required permission. Default: the permission to edit this customer. */
  right?: string
  url: (id: number) => string
  /** Returns the initial state of the opened page, by event name. */
  start?: (customer: CustomerDetail) => Record<string, object>
}

const toCustomerState: AddAction['start'] = data => ({ channelCustomer: { data } })

const addActions: Record<string, AddAction> = {
  remind: { title: '新增&&customer.name&&跟单', right: 'customer.remind', url: () => '/packageCRM/follow/Edit', start: toCustomerState },
  linkman: { title: '新增联系人', url: id => `/packageCRM/Linkman?customerId=${id}&isSupplier=2` },
  address: { title: '新增地址', url: id => `/packageCRM/Address?customerId=${id}&isSupplier=2` },
  contract_quotation_bill: { title: '新增报价单', right: 'contractQuotationBill.add', url: () => '/packageCRM/contractQuotation/Edit', start: data => ({ channelValue: { data } }) },
  customer_contract: { title: '新增合同', right: 'customerContract.add', url: id => `/packageCRM/contract/Edit?customerId=${id}`, start: toCustomerState },
  invoice: { title: '开票申请', right: 'customerInvoice.apply', url: id => `/packageCRM/invoice/Add?customerId=${id}`, start: toCustomerState },
  sales_expense: {
    title: '新增销售费用',
    right: 'salesExpense.manage',
    url: () => '/packageCRM/salesExpense/Add',
    start: customer => ({ channelValue: { data: { customer_id: customer.id, customer, code: customer.code } } }),
  },
  single: { title: '新增&&single.name', right: 'single.add', url: id => `/packageAfterSale/product/Edit?customerId=${id}`, start: toCustomerState },
  log: { title: '新增动态', url: id => `/packageCRM/Log?customerId=${id}&isSupplier=2` },
}

/** Returns the button below a tab. The array is empty if there is none or if the user lacks the permission. */
export function getAddActions(tab: string, customer: CustomerDetail) {
  const action = addActions[tab]
  if (!action || !(action.right ? $auth(action.right) : customer.editAccessible))
    return []
  const { title, url, start } = action
  return [{ title: label(title), run: () => openPage(url(customer.id), start?.(customer)) }]
}
