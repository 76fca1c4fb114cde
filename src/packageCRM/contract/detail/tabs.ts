import { customerFinancierList } from '@/api/customerFinancier'
import { customerInvoiceList } from '@/api/customerInvoice'
import { produceBillList, produceProjectList } from '@/api/produce'
import { purchaseBillFind } from '@/api/purchaseBill'
import { customerSalesExpenseList } from '@/api/salesExpense'
import type { TabList } from '@/behaviors/useTabList'
import { column } from '@/components/card/column'
import { getStatusTags } from '@/components/record/cards'
import type { CardHead } from '@/components/record/cards'
import { Enums } from '@/enums'
import type { CardColumn, CardLine } from '@/types/card'
import type { CustomerContract } from '@/types/crm'
import type { ProduceBill } from '@/types/production'
import { parseFloatBySystem } from '@/utils/number'
import { fromNowWithinYear } from '@/utils/relativeTime'
import { getProgress, isNull } from '@/utils/util'
import { getCardActions } from '../../invoice/actions'
import { formatMoney } from '../cells'

/**
 * Tab with a list of related records, on the detail page of a contract. The card lines come from `columns`. Without
 * columns, `transformRow` adds them as `receiptItem`.
 */
interface ContractTab<R = any> extends Omit<TabList, 'find' | 'transformRow'> {
  key: string
  title: string
  find: (page: object, contract: CustomerContract) => ReturnType<TabList<R>['find']>
  transformRow?: (row: R) => object
  /** Required permission. Without it, the tab shows a message instead of the list. Default: none. */
  permission?: string
  /**
   * Returns the card header. Not used if the tab has its own cards. Call `reload` after an action on the card has
   * changed the record.
   */
  getCardHead?: (row: R, reload: () => unknown) => CardHead
  /** Detail page of the records. */
  url?: string
}

/** Infers the row type from `find` for the other functions of the tab. */
const defineTab = <R>(tab: ContractTab<R>): ContractTab => tab

function textLine(label: string, value: unknown): CardLine {
  return { label, value: isNull(value) ? Enums.EMPTY_TEXT : String(value), type: 'txt' }
}

/** Returns the position of an order or project in the production queue, or undefined if it isn't in production. */
export function getQueuePosition({ status, sort_num }: Pick<ProduceBill, 'status' | 'sort_num'>) {
  return status === Enums.PRODUCT_DETAIL_STATUS.IN_PRODUCE.v ? sort_num : undefined
}

/**
 * Production and purchase orders both use the saved card layout of production orders, and the extension fields of
 * contracts.
 */
const cardLayout = { fieldModule: 'customer_contract', cardModule: 'inside_produce_bill' }

const productionOrderColumns: CardColumn[] = [
  column('goods.name&&编号', 'goods.code', 'local', false),
  column('goods.name&&名', 'goods.name', 'local'),
  column('goods.name&&规格', 'goods.standard', 'local', false),
  column('合同编号', 'customer_contract.code', 'txt', false),
  column('业务员', 'customer_contract.create_user', 'user', false, { cardIndex: 'customer_contract.create_user.real_name' }),
  column('计划数', 'num'),
  column('交货日期', 'delivery_date'),
  column('工序进度', 'finish_craft_percent,finish_craft_count,all_craft_count', 'progress', false),
  column('计划开始', 'start_produce_date', 'txt', false),
  column('计划结束', 'end_produce_date', 'txt', false),
  column('备注', 'remark'),
  column('附件', 'attachments', 'attachments'),
  column('创建人', 'create_user', 'user'),
  column('创建时间', 'created_at'),
]

const purchaseOrderColumns: CardColumn[] = [
  column('供应商', 'supplier.name'),
  column('金额', 'money'),
  column('入库进度', 'stock_progress,already_stock_in_num,purchase_total_num', 'progress'),
  column('付款进度', 'payment_progress,already_payment_money,money', 'progress'),
  column('采购人', 'purchase_user', 'user'),
  column('备注', 'remark'),
]

export const tabLists: ContractTab[] = [
  defineTab({
    key: 'financier',
    title: '收支记录',
    find: (page, { id }) => customerFinancierList({ ...page, contract_id: id }),
    transformRow: row => ({
      ...row,
      receiptItem: [
        textLine('金额', formatMoney(row.money)),
        textLine('备注', row.remark),
        textLine('创建时间', fromNowWithinYear(row.created_at)),
      ],
    }),
    getCardHead: row => ({ title: row.customer?.name, tags: getStatusTags(row, 'direction', 'status'), user: row.create_user }),
    url: '/packageCRM/financier/Detail',
  }),
  defineTab({
    key: 'produceBill',
    title: '加工单',
    find: (page, { id }) => produceBillList({ ...page, customer_contract_id: id }),
    ...cardLayout,
    columns: productionOrderColumns,
    transformRow: row => ({
      ...row,
      num: `${parseFloatBySystem(row.num, 8)}${row.goods?.unit?.name ?? ''}`,
      created_at: row.created_at?.slice(0, 16),
    }),
  }),
  defineTab({
    key: 'projects',
    title: '关联项目',
    find: (page, { id }) => produceProjectList({ ...page, customer_contract_id: id }),
    transformRow: row => ({
      ...row,
      receiptItem: [
        textLine('项目编号', row.code),
        textLine('项目名称', row.name),
        textLine('工单数', row.produce_bill_total_count ?? 0),
        textLine('已完成工单', row.finish_produce_bill_count ?? 0),
        textLine('计划数', parseFloatBySystem(row.produce_bill_total_plan_num, 8)),
        { label: '创建人', type: 'user', value: row.create_user },
        textLine('创建时间', row.created_at),
        {
          label: '生产进度',
          type: 'progress',
          value: [row.produce_bill_progress, row.finish_produce_bill_craft_count, row.produce_bill_craft_total_count],
        },
        { label: '项目进度', type: 'progress', value: [row.project_progress, row.finish_produce_bill_count, row.produce_bill_total_count] },
      ],
    }),
    getCardHead: row => ({ title: row.code, order: getQueuePosition(row), tags: [] }),
  }),
  defineTab({
    key: 'bill',
    title: '发票',
    permission: 'customerInvoice.view',
    find: (page, { id }) => customerInvoiceList({ ...page, archive_list: 1, customer_contract_id: id }),
    transformRow: row => ({
      ...row,
      receiptItem: [
        textLine('合同编号', row.customer_contract?.code),
        textLine('开票金额', String(Number(row.money) || 0)),
        textLine('创建时间', fromNowWithinYear(row.created_at)),
      ],
    }),
    getCardHead: (row, reload) => ({
      title: row.customer?.name,
      titleUrl: '/packageCRM/customer/Detail?tabName=invoice',
      titleId: row.customer_id,
      tags: getStatusTags(row, 'status'),
      user: row.apply_user,
      actions: getCardActions(row, reload),
    }),
    url: '/packageCRM/invoice/Detail',
  }),
  defineTab({
    key: 'salesExpense',
    title: '销售费用',
    permission: 'salesExpense.view',
    find: (page, { id, code }) => customerSalesExpenseList({ ...page, customer_contract_code: code, customer_contract_id: id }),
    transformRow: row => ({
      ...row,
      receiptItem: [
        textLine('合同编号', row.customer_contract?.code),
        textLine('金额', String(Number(row.money) || 0)),
        textLine('支出类别', row.type?.name),
        textLine('支出日期', row.expenses_date),
        textLine('备注', row.remark),
      ],
    }),
    getCardHead: row => ({
      title: row.customer?.name,
      titleUrl: '/packageCRM/customer/Detail?tabName=detail',
      titleId: row.customer_id,
      tags: getStatusTags(row, 'audit_status', 'settle_status'),
    }),
    url: '/packageCRM/salesExpense/Detail',
  }),
  defineTab({
    key: 'purchaseOrder',
    title: '采购单',
    permission: 'purchaseBill.view',
    find: (page, { id, code }) => purchaseBillFind({ ...page, customer_contract_code: code, customer_contract_id: id }),
    ...cardLayout,
    columns: purchaseOrderColumns,
    transformRow: row => ({
      ...row,
      stock_progress: getProgress(row.already_stock_in_num, row.purchase_total_num),
      money: parseFloatBySystem(row.money, 8),
    }),
    getCardHead: row => ({ title: row.code, tags: getStatusTags(row, 'audit_status', 'settle_status') }),
    url: '/packageStock/purchaseOrder/Detail',
  }),
]
