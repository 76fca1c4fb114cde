import { column } from '@/components/card/column'
import type { FilterItem } from '@/components/filterPanel/types'
import type { SortOption } from '@/components/pages/sorting'
import { Enums } from '@/enums'
import { navigateTo } from '@/state/navigation'
import type { CardColumn, ColumnType } from '@/types/card'
import type { ContractQuotationBill } from '@/types/crm'
import { dateRange, input, nameSearchText, radio, toOptions } from '@/components/filterPanel/items'

/**
 * Opens the approval page with the status and amount that the user has seen. That page doesn't show them, but warns if
 * they have changed.
 */
export function openAudit({ id, audit_status, money }: Partial<ContractQuotationBill>) {
  navigateTo({ url: `/packageCRM/contractQuotation/Audit?id=${id}&audit_status=${audit_status}&money=${money ?? ''}` })
}

const columnSettings: [title: string, dataIndex: string, type: ColumnType][] = [
  ['报价单号', 'code', 'txt'],
  ['合同编号', 'customer_contract_code', 'txt'],
  ['联系人', 'linkman_name', 'txt'],
  ['联系人电话', 'linkman_mobile', 'txt'],
  ['地址', 'full_address', 'txt'],
  ['业务员', 'sales_user', 'user'],
  ['报价金额', 'money', 'number'],
  ['goods.name&&总数', 'sale_total_num', 'local'],
  ['交货日期', 'delivery_date', 'txt'],
  ['报价日期', 'quotation_date', 'txt'],
  ['备注', 'remark', 'txt'],
  ['创建人', 'create_user', 'user'],
  ['创建时间', 'created_at', 'txt'],
  ['审核人', 'audit_user', 'user'],
  ['审核时间', 'audit_time', 'txt'],
]

export const cardConfig: CardColumn[] = columnSettings.map(([title, dataIndex, type]) => column(title, dataIndex, type))

export const sortList: SortOption[] = [
  { id: 1, name: '报价单号', sortField: 'code' },
  { id: 2, name: '交货日期', sortField: 'delivery_date' },
  { id: 3, name: '报价日期', sortField: 'quotation_date' },
  { id: 4, name: '创建时间', sortField: 'created_at' },
  { id: 5, name: '审核时间', sortField: 'audit_time' },
]

const { WAIT, PASS, REJECT } = Enums.CONTRACT_QUOTATION_STATUS_TYPE

export function createFilter(): FilterItem[] {
  return [
    radio('审核状态', 'audit_status', [], { options: [
      ...toOptions('全部'),
      { value: WAIT.v, text: '待审' },
      { value: PASS.v, text: '通过' },
      { value: REJECT.v, text: '退回' },
    ] }),
    input('customer.name', 'customer_name', 'customer.name&&名/简拼'),
    input('联系人', 'linkman_name', '人名/简拼'),
    input('联系电话', 'linkman_mobile'),
    input('业务员', 'sales_user_name', '人名/简拼'),
    input('报价单号', 'code'),
    dateRange('交货日期', 'delivery_date', { savedAs: 'deliveryDate' }),
    dateRange('报价日期', 'quotation_date', { savedAs: 'quotationDate' }),
    input('合同编号', 'customer_contract_code'),
    input('goods.name', 'goods_keyword', 'goods.name&&名/简拼/编号/规格'),
    input('创建人', 'create_user_name', nameSearchText('创建人/简拼')),
    dateRange('创建时间', 'created_at', { savedAs: 'createDate' }),
    input('审核人', 'audit_user_name', nameSearchText('人名/简拼')),
    dateRange('审核时间', 'audit_time', { savedAs: 'customer_createDate' }),
  ]
}
