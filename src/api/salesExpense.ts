import type { Bool } from '@/types/common'
import { post } from './endpoint'
import type { Id } from './endpoint'

export const customerSalesExpenseList = post('/sales_expense/list')
export const addSalesExpense = post<{ id: number }>('/sales_expense/add')
export const editSalesExpense = post('/sales_expense/edit')
export const salesDetail = post('/sales_expense/detail')
export const salesAudit = post<unknown, Id & { audit_status: 1 | 2 }>('/sales_expense/audit')
export const salesSettle = post<unknown, Id & { settle_status: Bool }>('/sales_expense/settle')
export const salesCount = post<Record<'audit_pass' | 'wait_audit' | 'audit_reject' | 'not_settle' | 'already_settle', number>>('/sales_expense/status_statistics')
export const salesDel = post<unknown, Id>('/sales_expense/del')
