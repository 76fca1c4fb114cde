import { post } from './endpoint'
import type { Id } from './endpoint'

export const customerFinancierList = post('/customer_financier/list')
export const customerFinancierDetail = post('/customer_financier/detail')
export const customerFinancierEdit = post('/customer_financier/edit')
export const customerFinancierDel = post<unknown, Id>('/customer_financier/del')
export const customerFinancierAudit = post<unknown, Id & { status: 1 | 2 }>('/customer_financier/audit')
export const customerFinancierIncome = post('/customer_financier/income')
export const customerFinancierExpend = post('/customer_financier/expend')
