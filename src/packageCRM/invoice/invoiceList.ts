import type { FilterItem } from '@/components/filterPanel/types'
import type { ListTab } from '@/components/pages/tabs'
import { Enums } from '@/enums'
import { column } from '@/components/card/column'
import { days, hostName, input } from '@/components/filterPanel/items'

export const cardConfig = [
  column('合同编号', 'customer_contract.code', 'txt'),
  column('开票金额', 'money', 'number'),
  column('申请备注', 'apply_remark', 'txt', false),
  column('开票备注', 'handler_remark', 'txt', false),
  column('开票人', 'audit_user', 'user', false),
  column('开票时间', 'audit_time', 'dateTime', false),
  column('申请人', 'apply_user', 'user'),
  column('申请时间', 'created_at', 'txt', false),
]

const { ALL, WAIT, FINISH, REJECT } = Enums.CUSTOM_INVOICE_STATUS

export const tabs: ListTab[] = [
  { key: 'ALL', title: ALL.name, count: 'total' },
  { key: 'WAIT', title: WAIT.name, count: 'wait', conditions: { status: WAIT.v } },
  { key: 'FINISH', title: FINISH.name, count: 'finish', conditions: { status: FINISH.v } },
  { key: 'REJECT', title: REJECT.name, count: 'reject', conditions: { status: REJECT.v } },
]

/** The filter writes what is chosen into its items, so every visit gets its own. */
export function createFilter(): FilterItem[] {
  return [
    input(hostName('customer.name'), 'customer_name', hostName('customer.name&&名/简拼')),
    input('合同编号', 'customer_contract_code'),
    input('申请人', 'apply_user_name', '人名/简拼'),
    input('开票人', 'audit_user_name', '人名/简拼'),
    days('申请时间', 'created_at', 'customer_createDate'),
  ]
}
