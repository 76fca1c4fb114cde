import { post } from './endpoint'

export const contractGoodsSelector = post('/customer_contract/contract_goods_selector')
export const stockOutGoodsSelector = post('/customer_contract/stock_out_goods_selector')
export const contractQuotationBillSelector = post('/contract_quotation_bill/list')
