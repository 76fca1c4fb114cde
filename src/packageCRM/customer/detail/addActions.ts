import { openPage } from '@/behaviors/pageChannel'
import { $auth } from '@/state/permissions'
import { label } from '@/state/terms'
import type { CustomerDetail } from '@/types/crm'

/** Button that adds a related record, such as a contact. Shown below a tab on the detail page of a customer. */
interface AddAction {
  title: string
  /** Required permission. Default: the permission to edit this customer. */
  permission?: string
  url: (id: number) => string
  /** Returns the initial state of the opened page, by event name. */
  getInitialState?: (customer: CustomerDetail) => Record<string, object>
}

const toCustomerState: AddAction['getInitialState'] = data => ({ channelCustomer: { data } })

const addActions: Record<string, AddAction> = {
  remind: { title: '新增&&customer.name&&跟单', permission: 'customer.remind', url: () => '/packageCRM/follow/Edit', getInitialState: toCustomerState },
  linkman: { title: '新增联系人', url: id => `/packageCRM/Linkman?customerId=${id}&isSupplier=2` },
  address: { title: '新增地址', url: id => `/packageCRM/Address?customerId=${id}&isSupplier=2` },
  contract_quotation_bill: { title: '新增报价单', permission: 'contractQuotationBill.add', url: () => '/packageCRM/contractQuotation/Edit', getInitialState: data => ({ channelValue: { data } }) },
  customer_contract: { title: '新增合同', permission: 'customerContract.add', url: id => `/packageCRM/contract/Edit?customerId=${id}`, getInitialState: toCustomerState },
  invoice: { title: '开票申请', permission: 'customerInvoice.apply', url: id => `/packageCRM/invoice/Add?customerId=${id}`, getInitialState: toCustomerState },
  sales_expense: {
    title: '新增销售费用',
    permission: 'salesExpense.manage',
    url: () => '/packageCRM/salesExpense/Add',
    getInitialState: customer => ({ channelValue: { data: { customer_id: customer.id, customer, code: customer.code } } }),
  },
  single: { title: '新增&&single.name', permission: 'single.add', url: id => `/packageAfterSale/product/Edit?customerId=${id}`, getInitialState: toCustomerState },
  log: { title: '新增动态', url: id => `/packageCRM/Log?customerId=${id}&isSupplier=2` },
}

/** Returns an array with the button of a tab. It is empty if the tab has no button or the user lacks the permission. */
export function getAddActions(tab: string, customer: CustomerDetail) {
  const action = addActions[tab]
  if (!action || !(action.permission ? $auth(action.permission) : customer.editAccessible))
    return []
  const { title, url, getInitialState } = action
  return [{ title: label(title), run: () => openPage(url(customer.id), getInitialState?.(customer)) }]
}
