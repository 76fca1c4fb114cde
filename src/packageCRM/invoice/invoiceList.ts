import type { FilterItem } from '@/components/filterPanel/types'
import type { ListTab } from '@/components/pages/tabs'
import { Enums } from '@/enums'
import { days, hostName, input } from '@/components/filterPanel/items'
import { invoice, onList } from '../customer/detail/columns'

export const cardConfig = onList(invoice, 'created_at')

const { ALL, WAIT, FINISH, REJECT } = Enums.CUSTOM_INVOICE_STATUS

export const tabs: ListTab[] = [
  { key: 'ALL', title: ALL.name, count: 'total' },
  { key: 'WAIT', title: WAIT.name, count: 'wait', conditions: { status: WAIT.v } },
  { key: 'FINISH', title: FINISH.name, count: 'finish', conditions: { status: FINISH.v } },
  { key: 'REJECT', title: REJECT.name, count: 'reject', conditions: { status: REJECT.v } },
]

export function createFilter(): FilterItem[] {
  return [
    input(hostName('customer.name'), 'customer_name', hostName('customer.name&&名/简拼')),
    input('合同编号', 'customer_contract_code'),
    input('申请人', 'apply_user_name', '人名/简拼'),
    input('开票人', 'audit_user_name', '人名/简拼'),
    days('申请时间', 'created_at', 'customer_createDate'),
  ]
}
