import type { CardColumn } from '@/types/card'
import { column } from '@/components/card/column'

/** Default card columns for the tabs on the detail page of a customer. Enterprises can change the layout. */

/**
 * Returns the columns for the list page, which shows the records of all customers. Adds the contract number.
 * `hiddenByDefault` contains the `dataIndex` of the columns that are hidden by default.
 */
export function toListColumns(columns: CardColumn[], { hiddenByDefault }: { hiddenByDefault: string[] }): CardColumn[] {
  return [
    column('合同编号', 'customer_contract.code', 'txt'),
    ...columns.map(tabColumn => hiddenByDefault.includes(tabColumn.dataIndex) ? { ...tabColumn, default: false } : tabColumn),
  ]
}

export const followUp: CardColumn[] = [
  column('联系电话', 'linkman.mobile', 'txt'),
  column('跟单类型', 'follow_type_name', 'tag'),
  column('跟单内容', 'content', 'txt'),
  column('跟单人', 'user', 'user', false),
  column('跟单时间', 'created_at', 'dateTime', false),
]

export const quotation: CardColumn[] = [
  column('报价单号', 'code', 'txt'),
  column('报价金额', 'money', 'number'),
  column('报价日期', 'quotation_date', 'dateTime'),
  { ...column('联系人', 'linkman.name', 'txt'), cardIndex: 'linkman_name' },
  { ...column('联系电话', 'linkman.mobile', 'txt'), cardIndex: 'linkman_mobile' },
  column('地址', 'full_address', 'txt'),
]

export const contract: CardColumn[] = [
  column('合同&&goods.name', 'goods_names', 'local', false),
  column('合同金额', 'money', 'number'),
  column('预付款', 'advance', 'number', false),
  column('累计收款', 'income_money', 'number', false),
  column('累计支出', 'expend_money', 'number', false),
  column('已开票金额', 'finish_invoice_total', 'number', false),
  column('欠款', 'debt_money', 'number', false),
  column('交货日期', 'delivery_date', 'txt', false),
  { ...column('是否含税', 'has_tax', 'enums_tag', false), enumsIndex: 'BOOL', colorIndex: 'has_tax_tag_class' },
  column('备注', 'remark', 'txt', false),
  column('创建人', 'create_user', 'user'),
  column('创建时间', 'created_at', 'txt'),
]

export const financier: CardColumn[] = [
  column('金额', 'money', 'number'),
  column('备注', 'remark', 'txt'),
  column('创建人', 'create_user', 'user'),
  column('创建时间', 'created_at', 'txt'),
]

export const invoice: CardColumn[] = [
  column('开票金额', 'money', 'number'),
  column('申请备注', 'apply_remark', 'txt', false),
  column('开票备注', 'handler_remark', 'txt', false),
  column('开票人', 'audit_user', 'user', false),
  column('开票时间', 'audit_time', 'dateTime', false),
  column('申请人', 'apply_user', 'user'),
  column('申请时间', 'created_at', 'txt'),
]

export const salesExpense: CardColumn[] = [
  column('合同编号', 'customer_contract.code', 'txt'),
  column('金额', 'money', 'number'),
  column('支出类别', 'type.name', 'txt'),
  column('支出日期', 'expenses_date', 'dateTime'),
  column('备注', 'remark', 'txt'),
]

export const product: CardColumn[] = [
  column('customer.name', 'customer.name', 'local'),
  column('single.name&&类别', 'category_path_names', 'local', false),
  column('二维码编号', 'qr_code.code', 'txt', false),
  column('负责人', 'resp_user', 'user', false),
  column('质保日期', 'guarantee_date', 'txt', false),
  column('创建人', 'create_user', 'user'),
  column('创建时间', 'created_at', 'txt'),
]
