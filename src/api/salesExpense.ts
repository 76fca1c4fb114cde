import type { SalesExpense, SalesExpenseCounts } from '@/types/crm'
import { post, postList } from './endpoint'
import type { Id, PageParams } from './endpoint'

export const customerSalesExpenseList = postList<SalesExpense, PageParams>('/sales_expense/list')
export const addSalesExpense = post<SalesExpense>('/sales_expense/add')
export const editSalesExpense = post<SalesExpense, Id>('/sales_expense/edit')
export const salesDetail = post<SalesExpense, Id>('/sales_expense/detail')
/** `audit_status`: 1 approves, 2 rejects. */
export const salesAudit = post<unknown, Id & { audit_status: 1 | 2 }>('/sales_expense/audit')
/** `settle_status`: 1 not settled, 2 settled. */
export const salesSettle = post<unknown, Id & { settle_status: 1 | 2 }>('/sales_expense/settle')
export const salesCount = post<SalesExpenseCounts>('/sales_expense/status_statistics')
export const salesDel = post<unknown, Id>('/sales_expense/del')
