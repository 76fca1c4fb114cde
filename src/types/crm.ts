import type { Code } from '@/enums'
import type { Bool, FieldDefinition, FieldValue, FileRecord, LogEntry, NamedOption, StoredRecord } from './common'
import type { Goods } from './goods'
import type { UserReference } from './user'

export interface Linkman extends StoredRecord {
  customer_id?: number
  supplier_id?: number
  name: string
  mobile: string
  is_default: Bool
  fieldValueList?: FieldValue[]
}

export interface Address extends StoredRecord {
  customer_id?: number
  supplier_id?: number
  province_code?: number
  city_code?: number
  area_code?: number
  province?: { name: string } | null
  city?: { name: string } | null
  area?: { name: string } | null
  address: string
  /** Names of the region and the street address, joined by spaces. */
  full_address: string
  /** 1 if the user has picked `location` on the map. */
  is_accurate: Bool
  /** "longitude,latitude", or "". */
  location: string
  /** Position that a user has corrected on site. It replaces `location`. */
  accurate_location?: string
  is_default: Bool
}

export interface Customer extends StoredRecord {
  code: string
  name: string
  tag_ids: number[]
  tag_names?: string
  default_linkman?: Linkman | null
  default_address?: Address | null
  resp_user_id?: number | null
  resp_user?: UserReference | null
  is_enable: Bool
  followed?: Bool
  /** 1 if the customer is in the public pool, from which any salesperson can take it. */
  in_sea: Bool
  is_supplier?: Bool
  editAccessible?: boolean
  delAccessible?: boolean
  remark?: string
  last_log?: LogEntry | null
  create_user_id?: number
  /** Distance from the user in kilometers, if known. */
  km?: number | null
  updated_at?: string
  fieldValueList?: FieldValue[]
}

type CountedTab
  = | 'remind'
    | 'linkman'
    | 'address'
    | 'contract_quotation_bill'
    | 'customer_contract'
    | 'customer_financier'
    | 'invoice'
    | 'sales_expense'
    | 'single'
    | 'work_order'
    | 'feedback'

/**
 * A customer with the number of records for each tab of its page. `work_order_count` is used by two tabs, of which an
 * enterprise has only one.
 */
export type CustomerDetail = Customer & Partial<Record<`${CountedTab}_count`, number>>

export interface Supplier extends StoredRecord {
  code: string
  name: string
  is_enable: Bool
  remark?: string
  default_linkman?: Linkman | null
  default_address?: Address | null
  fieldValueList?: FieldValue[]
}

/** A follow-up: a visit or call, and when to contact the customer again. */
export interface CustomerRemind extends StoredRecord {
  customer_id: number
  customer?: Customer | null
  linkman_id: number | null
  linkman?: Linkman | null
  /** 1: visit, 2: phone, 3: online */
  follow_type: 1 | 2 | 3
  follow_type_name?: string
  content: string
  next_time: string | null
  next_time_formatter?: string
  /** 1 if the user has been reminded, which happens an hour before `next_time`. */
  has_remind?: Bool
  location: string
  address: string
  user_id?: number
  user?: UserReference | null
  fieldValueList?: FieldValue[]
}

/** A line of a contract or quotation. */
export interface ContractItem {
  /** Only saved lines have an ID. */
  id?: number
  goods_id: number
  goods?: Goods | null
  unit_price: number
  num: number
  money: number
  /** In tenths of the price: 10 means no discount, 9 means 10% off. */
  discount: number
  discount_money: number
  after_discount_money: number
  remark: string
  attachment_list?: FileRecord[]
  customer_contract_id?: number
  contract_quotation_bill_id?: number
  put_into_produce_num?: number
  stock_out_num?: number
  purchase_num?: number
  fieldValueList?: FieldValue[]
}

/** Price of a line, calculated by the backend. If `success` is false, the line has no price. */
export interface LinePrice {
  goods_id: number
  money: { success: boolean, value: number }
}

/** A record that one user creates and another one approves or rejects. */
interface AuditedRecord extends StoredRecord {
  create_user_id?: number
  create_user?: UserReference | null
  audit_user_id?: number | null
  audit_user?: UserReference | null
  audit_time?: string
  audit_remark?: string
  log_list?: LogEntry[]
  fieldValueList?: FieldValue[]
}

/** Fields that contracts and quotations have in common. */
interface SalesDocument extends AuditedRecord {
  code: string
  customer_id: number
  customer?: Partial<Customer> | null
  linkman_id: number | null
  linkman?: Partial<Linkman> | null
  customer_address_id: number | null
  province_code?: number
  city_code?: number
  area_code?: number
  address?: string
  full_address: string
  money: number
  delivery_date: string
  remark: string
  item_list: ContractItem[]
}

export interface CustomerContract extends SalesDocument {
  status: Code<'CONTRACT_STATUS'>
  status_name?: string
  status_tag_class?: string
  has_tax: Bool
  has_tax_name?: string
  has_tax_tag_class?: string
  /** 1 if production has started. */
  is_producing?: Bool
  advance: number
  /** Total quantity of the goods. */
  sale_total: number
  /** This and the following amounts only include approved payments and expenses, and issued invoices. */
  income_money?: number
  expend_money?: number
  finish_invoice_total?: number
  debt_money?: number
  sale_expense_total?: number
  finish_date?: string
  goods_names?: string
  contract_quotation_bill_id?: number | null
  contract_quotation_bill?: { id: number, code: string } | null
}

export interface ContractQuotationBill extends SalesDocument {
  audit_status: Code<'CONTRACT_QUOTATION_STATUS_TYPE'>
  audit_status_name?: string
  audit_status_tag_class?: string
  quotation_date: string
  sale_total_num: number
  sales_user_id: number | null
  sales_user?: UserReference | null
  linkman_name?: string
  linkman_mobile?: string
  /** Contract that was created from the quotation. */
  customer_contract?: { id: number, code: string } | null
  customer_contract_code?: string
}

/** A saved view of a list, with its own filters and columns. Each view is a tab. */
export interface FilterView extends NamedOption {
  type: number
  quick_filter: string[]
  display_fields: { name: string, dataIndex: string, is_system_definition: Bool, is_enable: Bool }[]
}

/** Number of contracts in a view, by status and by production state. */
export interface ContractCounts {
  status_count: Record<'draft' | 'wait' | 'pass' | 'reject', number>
  is_producing_count: Record<'is_producing' | 'not_producing', number>
}

type ContractReference = Pick<CustomerContract, 'id' | 'code'>

/** Income or expense of a contract. */
export interface CustomerFinancier extends AuditedRecord {
  contract_id: number
  customer_contract?: ContractReference & Pick<CustomerContract, 'money'> | null
  customer_id: number
  customer?: Partial<Customer> | null
  /** 1: income, 2: expense */
  direction: 1 | 2
  direction_name?: string
  direction_tag_class?: string
  direction_color?: string
  money: number
  remark: string
  status: Code<'CONTRACT_FINANCIER_STATUS'>
  status_name?: string
  status_tag_class?: string
  status_color?: string
  /** 1 if it is the advance payment of the contract. */
  is_advance: Bool
}

/** A request for an invoice for a contract with tax, and the response of the user who handles it. */
export interface CustomerInvoice extends StoredRecord {
  customer_contract_id: number
  customer_contract?: ContractReference | null
  customer_id: number
  customer?: Partial<Customer> | null
  money: number
  status: Code<'CUSTOM_INVOICE_STATUS'>
  status_name?: string
  status_tag_class?: string
  apply_user_id: number
  apply_user?: UserReference | null
  apply_remark: string
  invoice_info_attachments: FileRecord[]
  applyFieldList?: FieldDefinition[]
  applyFieldValue: FieldValue[]
  audit_user_id?: number | null
  audit_user?: UserReference | null
  audit_time?: string
  handler_remark: string
  invoice_attachments: FileRecord[]
  handlerFieldList?: FieldDefinition[]
  handlerFieldValue: FieldValue[]
  log_list?: LogEntry[]
  /** The values of `applyFieldValue` and `handlerFieldValue` together. */
  fieldValueList?: FieldValue[]
}

export type InvoiceCounts = Record<'total' | 'wait' | 'finish' | 'reject', number>

/** An expense for selling to a customer. It is paid after its approval. */
export interface SalesExpense extends AuditedRecord {
  customer_id: number
  customer?: Partial<Customer> | null
  customer_contract_id: number | null
  customer_contract?: ContractReference | null
  expenses_date: string
  type_id: number
  type?: Pick<NamedOption, 'name'> | null
  money: number
  remark: string
  attachments: FileRecord[]
  audit_status: Code<'AUDIT_STATUS'>
  audit_status_name?: string
  audit_status_tag_class?: string
  settle_status: Code<'SALES_SETTLE_STATUS'>
  settle_status_name?: string
  settle_status_tag_class?: string
  settle_user_id?: number | null
  settle_user?: UserReference | null
  settle_time?: string
  settle_remark?: string
  settle_attachments?: FileRecord[]
}

export type SalesExpenseCounts = Record<'audit_pass' | 'wait_audit' | 'audit_reject' | 'not_settle' | 'already_settle', number>
