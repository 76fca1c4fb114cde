import { addressFind } from '@/api/address'
import { log } from '@/api/customer'
import { contractQuotationBillList, customerContractList } from '@/api/customerContract'
import { customerFinancierList } from '@/api/customerFinancier'
import { customerInvoiceList } from '@/api/customerInvoice'
import { customerRemindFind } from '@/api/customerRemind'
import { linkmanFind } from '@/api/linkman'
import { customerSalesExpenseList } from '@/api/salesExpense'
import { singleFind } from '@/api/single'
import type { TabKey } from '@/behaviors/tab-config-behavior'
import type { TabList } from '@/behaviors/useTabList'
import { getStatusTags } from '@/components/record/cards'
import type { CardHead } from '@/components/record/cards'
import { getGuaranteeTags } from '@/components/selector/recordLines'
import { Enums } from '@/enums'
import { $auth } from '@/state/permissions'
import { label } from '@/state/terms'
import type { CustomerDetail } from '@/types/crm'
import { fromNowWithinYear } from '@/utils/relativeTime'
import { formatNameWithCode } from '@/utils/text'
import * as columns from './columns'

interface CustomerTab extends Omit<TabKey, 'name'> {
  /** Label that can contain terms, such as "customer.name&&反馈". */
  name: string
  permission?: string
  /** Also shown for customers in the public pool. */
  isShownInPool?: boolean
  /**
   * If true, only shown if the enterprise uses the new work orders; if false, only if it doesn't. Default: always
   * shown.
   */
  isNewWorkOrder?: boolean
}

const allTabs: CustomerTab[] = [
  { key: 'detail', name: '详细信息', isShownInPool: true, disable: true, isUncounted: true },
  { key: 'remind', name: '跟单', permission: 'customer.remind', isShownInPool: true },
  { key: 'linkman', name: '联系人', permission: 'customer.view', isShownInPool: true },
  { key: 'address', name: '地址', permission: 'customer.view', isShownInPool: true },
  { key: 'contract_quotation_bill', name: '报价单', permission: 'contractQuotationBill.view', isShownInPool: true },
  { key: 'customer_contract', name: '合同', permission: 'customerContract.view' },
  { key: 'customer_financier', name: '合同收支', permission: 'customerFinancier.view' },
  { key: 'invoice', name: '发票', permission: 'customerInvoice.view' },
  { key: 'sales_expense', name: '销售费用', permission: 'salesExpense.view' },
  { key: 'single', name: 'single.name', permission: 'single.view' },
  { key: 'new_work_order', name: '服务工单', permission: 'newWorkOrder.view', isNewWorkOrder: true, tabKey: 'work_order' },
  { key: 'work_order', name: '服务工单', permission: 'workOrder.view', isNewWorkOrder: false },
  { key: 'feedback', name: 'customer.name&&反馈' },
  { key: 'log', name: '操作日志', isShownInPool: true, isUncounted: true },
]

const isPermitted = ({ permission }: CustomerTab) => !permission || $auth(permission)

export function getTabs({ in_sea }: Pick<CustomerDetail, 'in_sea'>, hasNewWorkOrders: boolean): TabKey[] {
  return allTabs
    .filter(tab => isPermitted(tab)
      && (tab.isShownInPool || in_sea === Enums.BOOL.NO.v)
      && (tab.isNewWorkOrder ?? hasNewWorkOrders) === hasNewWorkOrders)
    .map(tab => ({ ...tab, name: label(tab.name) }))
}

/** Whether the user may see the content of a tab. Links can also open tabs that the tab bar doesn't show. */
export const canSeeTab = (key: string) => allTabs.some(tab => tab.key === key && $auth(tab.permission ?? 'customer'))

interface RecordTab<R = any> extends TabList<R> {
  /** Returns the card header. Omit it if the tab has its own component. */
  getCardHead?: (row: R) => CardHead
  /** Detail page of the records. */
  url?: string
  /** Required permission to open the detail page. Default: none. */
  openPermission?: string
}

/** Adds the number of records to the response of a list that isn't paged. */
const withoutPaging = async <R>(request: Promise<{ data: R[] }>) => ({ data: (await request).data, count: (await request).data?.length })

const withRecentTime = <R extends { created_at?: string }>(row: R) => ({ ...row, created_at: fromNowWithinYear(row.created_at) })

/** Infers the row type from `find` for the other functions of the tab. */
const defineTab = <R>(tab: RecordTab<R>) => tab

export const tabLists: Record<string, RecordTab> = {
  remind: defineTab({
    find: (page, customer_id) => customerRemindFind({ ...page, customer_id }),
    fieldModule: 'customer_remind',
    cardModule: 'customer_remind',
    columns: columns.followUp,
  }),
  linkman: defineTab({ find: (_, customer_id) => withoutPaging(linkmanFind({ pageSize: 500, customer_id, default_first: 1 })) }),
  address: defineTab({ find: (_, customer_id) => withoutPaging(addressFind({ pageSize: 500, customer_id })) }),
  contract_quotation_bill: defineTab({
    find: (page, customer_id) => contractQuotationBillList({ ...page, customer_id }),
    fieldModule: 'contract_quotation_bill',
    cardModule: 'contract_quotation_bill',
    columns: columns.quotation,
    getCardHead: row => ({ title: row.customer?.name, tags: getStatusTags(row, 'audit_status') }),
    url: '/packageCRM/contractQuotation/Detail',
  }),
  customer_contract: defineTab({
    find: (page, customer_id) => customerContractList({ ...page, customer_id }),
    fieldModule: 'customer_contract',
    cardModule: 'customer_contract',
    columns: columns.contract,
    transformRow: withRecentTime,
    getCardHead: row => ({ title: row.code, tags: getStatusTags(row, 'direction', 'status') }),
    url: '/packageCRM/contract/Detail',
    openPermission: 'customerContract.contractDetailView',
  }),
  customer_financier: defineTab({
    find: (page, customer_id) => customerFinancierList({ ...page, customer_id }),
    fieldModule: 'customer_financier',
    cardModule: 'customer_financier',
    columns: columns.financier,
    transformRow: withRecentTime,
    getCardHead: row => ({ title: row.customer_contract?.code, tags: getStatusTags(row, 'direction', 'status') }),
    url: '/packageCRM/financier/Detail',
  }),
  invoice: defineTab({
    find: (page, customer_id) => customerInvoiceList({ ...page, customer_id }),
    fieldModule: 'customer_invoice_handler',
    cardModule: 'customer_invoice',
    columns: columns.invoice,
    transformRow: withRecentTime,
    getCardHead: row => ({ title: row.customer_contract?.code, tags: getStatusTags(row, 'direction', 'status') }),
    url: '/packageCRM/invoice/Detail',
  }),
  sales_expense: defineTab({
    find: (page, customer_id) => customerSalesExpenseList({ ...page, customer_id, archive_list: 1 }),
    fieldModule: 'sales_expense',
    cardModule: 'sales_expense',
    columns: columns.salesExpense,
    getCardHead: row => ({ title: row.customer?.name, tags: getStatusTags(row, 'audit_status', 'settle_status') }),
    url: '/packageCRM/salesExpense/Detail',
  }),
  single: defineTab({
    find: (page, customer_id) => singleFind({ ...page, customer_id, archive_list: 1 }),
    fieldModule: 'goods',
    cardModule: 'single',
    columns: columns.product,
    transformRow: withRecentTime,
    getCardHead: row => ({
      title: formatNameWithCode(row.goods?.name, row.code),
      tags: getGuaranteeTags(row)?.map(({ text, color }) => ({ name: text, color })) ?? [],
    }),
    url: '/packageAfterSale/product/Detail',
  }),
  log: defineTab({ find: async (page, busi_id) => (await log({ ...page, busi_id })).data }),
}
