import { post } from './endpoint'

export const stockTakingBillFind = post('/stock_taking_bill/list')
export const stockTakingBillDetail = post('/stock_taking_bill/detail')
export const stockTakingBillAddOrEdit = post('/stock_taking_bill/add_or_edit')
export const stockTakingDel = post('/stock_taking_bill/del')
export const findStockPageList = post('/goods/find_stock_page_list')
export const findStockPageListForBatch = post('/stock_batch/batch_goods_list_without_page')
