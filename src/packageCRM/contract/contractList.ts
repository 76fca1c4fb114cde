import { column } from '@/components/card/column'
import type { FilterItem } from '@/components/filterPanel/types'
import { Enums } from '@/enums'
import type { SortOption } from '@/components/pages/sorting'
import type { CardColumn, ColumnType } from '@/types/card'
import type { CustomerContract } from '@/types/crm'
import { dateRange, input, nameSearchText, radio, toOptions } from '@/components/filterPanel/items'

type ColumnSettings = [title: string, dataIndex: string, type: ColumnType, filterViewIndex: string, isDefault?: boolean]

const columnSettings: ColumnSettings[] = [
  ['customer.name', 'customer.name', 'local', 'customer.name'],
  ['联系人', 'linkman.name', 'txt', 'customer_contract.linkman.name'],
  ['customer.name&&地址', 'full_address', 'local', 'customer_contract.full_address'],
  ['goods.name', 'goods_names', 'local', 'goods_name'],
  ['合同编号', 'code', 'txt', 'customer_contract.code', true],
  ['销售总数', 'sale_total', 'number', 'sale_total', true],
  ['合同金额', 'money', 'number', 'customer_contract_money', true],
  ['预付款', 'advance', 'number', 'customer_contract_advance'],
  ['累计收款', 'income_money', 'number', 'customer_contract_income_money'],
  ['累计支出', 'expend_money', 'number', 'customer_contract_expend_money'],
  ['已开票金额', 'finish_invoice_total', 'number', 'customer_contract_finish_invoice_total'],
  ['欠款', 'debt_money', 'number', 'customer_contract_debt_money'],
  ['交货日期', 'delivery_date', 'txt', 'customer_contract.delivery_date'],
  ['是否含税', 'has_tax', 'enums_tag', 'customer_contract_has_tax'],
  ['合同备注', 'remark', 'txt', 'customer_contract_remark'],
  ['审核人', 'audit_user', 'user', 'customer_contract_audit_user_real_name'],
  ['审核时间', 'audit_time', 'txt', 'customer_contract.audit_time'],
  ['审核备注', 'audit_remark', 'txt', 'audit_remark'],
  ['创建人', 'create_user', 'user', 'customer_contract_create_user_real_name', true],
  ['创建时间', 'created_at', 'txt', 'customer_contract.created_at', true],
  ['出库完成日期', 'finish_date', 'txt', 'customer_contract.finish_date'],
  ['销售费用', 'sale_expense_total', 'number', 'sale_expense_total'],
]

/** Keys of columns in saved card layouts, if they differ from `dataIndex`. */
const cardIndexes: Record<string, string> = { 'customer.name': 'customer_name', 'goods_names': 'goods_name' }

export const cardConfig: CardColumn[] = columnSettings.map(([title, dataIndex, type, filterViewIndex, isDefault = false]) =>
  column(title, dataIndex, type, isDefault, {
    cardIndex: cardIndexes[dataIndex] ?? dataIndex,
    filterViewIndex,
    ...(dataIndex === 'has_tax' && { enumsIndex: 'BOOL', colorIndex: 'has_tax_tag_class' }),
  }))

export const sortList: SortOption[] = [
  { id: 1, name: '合同编号', sortField: 'code' },
  { id: 2, name: '交货日期', sortField: 'delivery_date' },
  { id: 3, name: '审核时间', sortField: 'audit_time' },
  { id: 4, name: '创建时间', sortField: 'created_at' },
  { id: 5, name: '出库完成日期', sortField: 'finish_date' },
]

export function createFilter(): FilterItem[] {
  return [
    radio('合同状态', 'status', [], {
      options: [...toOptions('全部'), ...Object.values(Enums.CONTRACT_STATUS).map(({ v, name }) => ({ value: v, text: name }))],
    }),
    radio('是否含税', 'has_tax', ['含税', '不含税']),
    radio('是否欠款', 'have_debt', ['有欠款', '无欠款']),
    radio('是否投产', 'is_producing', ['已投产', '未投产']),
    radio('按日期', 'only-data', [], {
      type: 'only-data-radio-button',
      value: 0,
      options: [
        { value: 0, text: '全部' },
        { value: 1, text: '今日', period: 'day' },
        { value: 2, text: '本周', period: 'week' },
        { value: 3, text: '本月', period: 'month' },
        { value: 4, text: '本年', period: 'year' },
      ],
    }),
    radio('出库进度', 'is_stock_out_finish', ['已完成', '未完成']),
    radio('采购进度', 'purchase_progress_completed', ['已完成', '未完成']),
    input('合同编号', 'code'),
    input('customer.name', 'customer_name', 'customer.name&&名/简拼'),
    input('联系人', 'linkman_name', '人名/简拼'),
    input('goods.name', 'name', 'goods.name&&名/简拼/编号/规格'),
    input('备注', 'remark'),
    input('创建人', 'create_user_name', nameSearchText('创建人/简拼')),
    dateRange('创建时间', 'created_at', { savedAs: 'createDate' }),
    input('审核人', 'audit_user_name', nameSearchText('人名/简拼')),
    dateRange('审核时间', 'audit_time', { savedAs: 'customer_createDate' }),
    dateRange('出库完成日期', 'finish_date', { savedAs: 'finishDate' }),
  ]
}

/** A contract, or a goods line with its contract in `customer_contract`. */
export type ContractRow = CustomerContract & { customer_contract?: Partial<CustomerContract>, lineId?: number }

/**
 * Replaces the ID, customer and status of a goods line with those of its contract, because its card opens the contract.
 * The ID of the line is kept as `lineId`. Contracts stay unchanged.
 */
export function mergeContract(row: ContractRow): ContractRow {
  if (!row.customer_contract)
    return row
  const keys = ['customer', 'customer_id', 'id', 'status', 'status_name', 'status_tag_class'] as const
  const contractValues = keys.flatMap(key => row.customer_contract![key] === undefined ? [] : [[key, row.customer_contract![key]]])
  return { ...row, ...Object.fromEntries(contractValues), lineId: row.id }
}
