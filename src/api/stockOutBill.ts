import { post } from './endpoint'

export const stockOutBillFind = post('/stock_out_bill/list')
export const stockOutBillDetail = post('/stock_out_bill/detail')
export const stockOutBillDel = post('/stock_out_bill/del')
export const stockOutBillAdd = post('/stock_out_bill/contract_stock_out_bill_add')
export const stockOutBillEdit = post('/stock_out_bill/edit')
export const elseStockOutAdd = post('/stock_out_bill/else_stock_out_bill_add')
export const produceStockOutBillAdd = post('/stock_out_bill/produce_stock_out_bill_add')
export const productionStockOutBillAdd = post('/stock_out_bill/production_stock_out_bill_add')
export const produceStockOutBillGoodSelector = post('/stock_out_bill/production_stock_out_bill_goods_selector')
export const outBillScanGoodsDetail = post('/stock_out_bill/scan_goods_detail')
