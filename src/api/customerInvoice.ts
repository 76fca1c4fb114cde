import type { CustomerInvoice, InvoiceCounts } from '@/types/crm'
import { post, postList } from './endpoint'
import type { Id, PageParams } from './endpoint'

export const customerInvoiceList = postList<CustomerInvoice, PageParams>('/customer_invoice/list')
export const customerInvoiceDetail = post<CustomerInvoice, Id>('/customer_invoice/detail')
export const delInvoice = post<unknown, Id>('/customer_invoice/del')
export const addInvoice = post<CustomerInvoice, { customer_contract_id: number | string }>('/customer_invoice/add')
export const rejectApply = post<CustomerInvoice, Id>('/customer_invoice/re_apply')
/** `status`: 1 issues the invoice, 2 rejects the request. */
export const auditInvoice = post<unknown, Id & { status: 1 | 2 }>('/customer_invoice/finish_or_reject')
export const statusStatistics = post<InvoiceCounts>('/customer_invoice/status_statistics')
