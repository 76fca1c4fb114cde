import { produceSelect } from '@/api/dropdown'
import type { FilterItem } from '@/components/filterPanel/types'
import type { ListTab } from '@/components/pages/tabs'
import type { RecordAction } from '@/components/record/actions'
import { removeSeconds } from '@/components/record/cells'
import type { CellLine } from '@/components/record/cells'
import { Enums } from '@/enums'
import { navigateTo } from '@/state/navigation'
import { $auth } from '@/state/permissions'
import type { SalesExpense } from '@/types/crm'
import { add } from '@/utils/decimal'
import { dateRange, input, nameSearchText, picker } from '@/components/filterPanel/items'

const { PASS, WAIT, REJECT } = Enums.AUDIT_STATUS
const { NOT_SETTLE, ALREADY_SETTLE } = Enums.SALES_SETTLE_STATUS

export const tabs: ListTab[] = [
  { key: 'ALL', title: '全部', count: ({ not_settle, already_settle }) => add(not_settle, already_settle) },
  { key: 'PASS', title: '已审核', count: 'audit_pass', conditions: { audit_status: PASS.v } },
  { key: 'WAIT', title: '待审核', count: 'wait_audit', conditions: { audit_status: WAIT.v } },
  { key: 'REJECT', title: '审核退回', count: 'audit_reject', conditions: { audit_status: REJECT.v } },
  { key: 'NOT_SETTLE', title: '待结算', count: 'not_settle', conditions: { settle_status: NOT_SETTLE.v } },
  { key: 'ALREADY_SETTLE', title: '已结算', count: 'already_settle', conditions: { settle_status: ALREADY_SETTLE.v } },
]

export const loadTypes = () => produceSelect({ type_list: ['sales_expense_type'] })

export function createFilter(): FilterItem[] {
  return [
    input(nameSearchText('customer.name'), 'customer_name', nameSearchText('customer.name&&名/简拼')),
    input('合同编号', 'customer_contract_code'),
    dateRange('支出日期', 'expenses_date'),
    picker('支出类别', 'type_id', async () => ({ options: (await loadTypes()).data.sales_expense_type ?? [] })),
    input('备注', 'remark'),
    input('创建人', 'create_user_name', '人名/简拼'),
    dateRange('创建时间', 'created_at', { savedAs: 'createDate' }),
  ]
}

/**
 * Returns the actions that change the status: approve or reject until the expense is settled, and settle after it is
 * approved. Settled expenses still have the action "结算", because it opens the page on which users can also undo the
 * settlement.
 */
export function getStatusActions({ id, audit_status, settle_status }: SalesExpense): RecordAction[] {
  const open = (mode: string) => () => navigateTo({ url: `/packageCRM/salesExpense/Audit?id=${id}&page_type=${mode}` })
  return [
    ...$auth('salesExpense.audit') && settle_status === NOT_SETTLE.v
      ? [{ title: '审核', icon: 'icon-audit' as const, run: open('audit') }]
      : [],
    ...$auth('salesExpense.settle') && audit_status === PASS.v
      ? [{ title: '结算', icon: 'icon-consume' as const, run: open('settle') }]
      : [],
  ]
}

/** Returns the action to edit a rejected expense. With `isOnDetailPage`, saving doesn't open a second detail page. */
export function getEditActions({ id, audit_status }: SalesExpense, { isOnDetailPage = false } = {}): RecordAction[] {
  return $auth('salesExpense.manage') && audit_status === REJECT.v
    ? [{
        title: '修改',
        icon: 'icon-edit',
        run: () => navigateTo({ url: `/packageCRM/salesExpense/Add?id=${id}&type=edit&pageLevel=${isOnDetailPage ? 2 : 1}` }),
      }]
    : []
}

export function getAuditCells({ audit_user, audit_time, audit_remark }: Partial<SalesExpense>): CellLine[] {
  return [
    { label: '审核人', user: audit_user },
    { label: '审核时间', value: removeSeconds(audit_time) },
    { label: '备注', value: audit_remark },
  ]
}
