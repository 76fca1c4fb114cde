import type { FilterItem } from '@/components/filterPanel/types'
import type { ListTab } from '@/components/pages/tabs'
import { Enums } from '@/enums'
import { dateRange, input, nameSearchText } from '@/components/filterPanel/items'
import { invoice as invoiceColumns, toListColumns } from '../customer/detail/columns'

export const cardConfig = toListColumns(invoiceColumns, { hiddenByDefault: ['created_at'] })

const { ALL, WAIT, FINISH, REJECT } = Enums.CUSTOM_INVOICE_STATUS

export const tabs: ListTab[] = [
  { key: 'ALL', title: ALL.name, count: 'total' },
  { key: 'WAIT', title: WAIT.name, count: 'wait', conditions: { status: WAIT.v } },
  { key: 'FINISH', title: FINISH.name, count: 'finish', conditions: { status: FINISH.v } },
  { key: 'REJECT', title: REJECT.name, count: 'reject', conditions: { status: REJECT.v } },
]

export function createFilter(): FilterItem[] {
  return [
    input(nameSearchText('customer.name'), 'customer_name', nameSearchText('customer.name&&名/简拼')),
    input('合同编号', 'customer_contract_code'),
    input('申请人', 'apply_user_name', '人名/简拼'),
    input('开票人', 'audit_user_name', '人名/简拼'),
    dateRange('申请时间', 'created_at', { savedAs: 'customer_createDate' }),
  ]
}
