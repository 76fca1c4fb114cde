import { post } from './endpoint'

export const customerFinancierList = post('/customer_financier/list')
export const customerFinancierDetail = post('/customer_financier/detail')
export const customerFinancierEdit = post('/customer_financier/edit')
export const customerFinancierDel = post('/customer_financier/del')
export const customerFinancierAudit = post('/customer_financier/audit')
export const customerFinancierIncome = post('/customer_financier/income')
export const customerFinancierExpend = post('/customer_financier/expend')
