import { post } from './endpoint'

export const customerInvoiceList = post('/customer_invoice/list')
export const customerInvoiceDetail = post('/customer_invoice/detail')
export const delInvoice = post('/customer_invoice/del')
export const addInvoice = post('/customer_invoice/add')
export const rejectApply = post('/customer_invoice/re_apply')
export const auditInvoice = post('/customer_invoice/finish_or_reject')
export const statusStatistics = post('/customer_invoice/status_statistics')
