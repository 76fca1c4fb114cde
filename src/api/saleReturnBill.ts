import { post } from './endpoint'

export const salesReturnBillList = post('/sale_return_stock_in_bill/list')
export const salesReturnBillDetail = post('/sale_return_stock_in_bill/detail')
export const salesReturnBillAdd = post('/sale_return_stock_in_bill/add')
export const salesReturnBillDel = post('/sale_return_stock_in_bill/del')
export const salesReturnBillEdit = post('/sale_return_stock_in_bill/edit')
export const salesReturnCustomerContractList = post('/autocomplete/customer_contract')
export const salesReturnGoodsSelector = post('/customer_contract_item/goods_selector')
