import type { CustomerFinancier } from '@/types/crm'
import { post, postList } from './endpoint'
import type { Id, PageParams } from './endpoint'

export const customerFinancierList = postList<CustomerFinancier, PageParams>('/customer_financier/list')
export const customerFinancierDetail = post<CustomerFinancier, Id>('/customer_financier/detail')
export const customerFinancierEdit = post<CustomerFinancier, Id>('/customer_financier/edit')
export const customerFinancierDel = post<unknown, Id>('/customer_financier/del')
/** `status`: 1 approves, 2 rejects. */
export const customerFinancierAudit = post<unknown, Id & { status: 1 | 2, audit_remark: string }>('/customer_financier/audit')
export const customerFinancierIncome = post<CustomerFinancier, { contract_id: number | string }>('/customer_financier/income')
export const customerFinancierExpend = post<CustomerFinancier, { contract_id: number | string }>('/customer_financier/expend')
