import type { ContractQuotationBill } from '@/types/crm'
import { post, postList } from './endpoint'
import type { PageParams } from './endpoint'

export const contractGoodsSelector = post('/customer_contract/contract_goods_selector')
export const stockOutGoodsSelector = post('/customer_contract/stock_out_goods_selector')
export const contractQuotationBillSelector = postList<ContractQuotationBill, PageParams>('/contract_quotation_bill/list')
