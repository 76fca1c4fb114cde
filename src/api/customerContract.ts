import type { LogEntry } from '@/types/common'
import type { ContractCounts, ContractQuotationBill, CustomerContract, LinePrice } from '@/types/crm'
import { post, postList } from './endpoint'
import type { Id, PageParams } from './endpoint'

export const customerContractList = postList<CustomerContract, PageParams>('/customer_contract/list')
export const customerContractListByFilterView = postList<CustomerContract, PageParams>('/customer_contract/list_by_filter_view')
export const customerContractStatusCount = post<ContractCounts, { filter_view_id: number }>('/customer_contract/contract_count_statistics')
export const customerContractDetail = post<CustomerContract, Id>('/customer_contract/detail')
export const customerContractAdd = post<CustomerContract>('/customer_contract/add')
export const customerContractEdit = post<CustomerContract, Id>('/customer_contract/edit')
/** `status`: 3 approves, 4 rejects. */
export const customerContractAudit = post<unknown, Id & { status: 3 | 4, audit_remark: string }>('/customer_contract/audit')
export const auditViewData = post<{ contract_detail: CustomerContract, log_list: LogEntry[] }, Id>('/customer_contract/audit_view_data')
export const submitAudit = post<unknown, Id>('/customer_contract/submit_audit')
export const auditInvoice = post('/customer_contract/finish_or_reject_invoice')
export const invoiceDetail = post<{ log_list: LogEntry[] }, Id>('/customer_contract/invoice_view_data')
export const contractLog = post<{ data: LogEntry[] }, { busi_id: number | string }>('/customer_contract/log')
export const contractDel = post<unknown, Id>('/customer_contract/del')
export const contractGoodsSelector = post('/customer_contract/contract_goods_selector')
export const stockOutGoodsSelector = post('/customer_contract/stock_out_goods_selector')
export const contractQuotationBillList = postList<ContractQuotationBill, PageParams>('/contract_quotation_bill/list')
export const contractQuotationBillAdd = post<ContractQuotationBill>('/contract_quotation_bill/add')
export const contractQuotationBillEdit = post<ContractQuotationBill, Id>('/contract_quotation_bill/edit')
export const contractQuotationBillDetail = post<ContractQuotationBill, Id>('/contract_quotation_bill/detail')
export const contractQuotationBillDel = post<unknown, Id>('/contract_quotation_bill/del')
/** `audit_status`: 2 approves, 3 rejects. */
export const contractQuotationBillAudit = post<unknown, Id & { audit_status: 2 | 3 }>('/contract_quotation_bill/audit')
export const customerContractCalculateItemMoney = post<{ success: boolean, money: number }, { data: object }>(
  '/customer_contract/calculate_item_money',
)
export const contractQuotationCalculateItemMoney = post<{ success: boolean, money: number }, { data: object }>(
  '/contract_quotation_bill/calculate_item_money',
)
export const contractQuotationBatchCalculateItemMoney = postList<LinePrice, { data: object[] }>(
  '/contract_quotation_bill/batch_calculate_item_money',
)
export const contractBathCalculateItemMoney = postList<LinePrice, { data: object[] }>('/customer_contract/batch_calculate_item_money')
