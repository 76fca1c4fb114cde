import { post } from './endpoint'
import type { Id } from './endpoint'

export const customerInvoiceList = post('/customer_invoice/list')
export const customerInvoiceDetail = post('/customer_invoice/detail')
export const delInvoice = post<unknown, Id>('/customer_invoice/del')
export const addInvoice = post<{ id: number }>('/customer_invoice/add')
export const rejectApply = post('/customer_invoice/re_apply')
export const auditInvoice = post<unknown, Id & { status: 1 | 2 }>('/customer_invoice/finish_or_reject')
export const statusStatistics = post<Record<'total' | 'wait' | 'finish' | 'reject', number>>('/customer_invoice/status_statistics')
