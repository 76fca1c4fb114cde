import { post } from './endpoint'

export const customerSalesExpenseList = post('/sales_expense/list')
export const addSalesExpense = post('/sales_expense/add')
export const editSalesExpense = post('/sales_expense/edit')
export const salesDetail = post('/sales_expense/detail')
export const salesAudit = post('/sales_expense/audit')
export const salesSettle = post('/sales_expense/settle')
export const salesCount = post('/sales_expense/status_statistics')
export const salesDel = post('/sales_expense/del')
