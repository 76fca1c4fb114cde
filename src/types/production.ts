import type { Code } from '@/enums'
import type { Bool, FieldValue, FileRecord, NamedOption, StoredRecord } from './common'
import type { Supplier } from './crm'
import type { Goods } from './goods'
import type { UserReference } from './user'

/** A production order: an order to make goods, often for a contract. */
export interface ProduceBill extends StoredRecord {
  code: string
  goods_id: number
  goods?: Goods | null
  num: number
  actual_num: number
  stock_in_num: number
  customer_contract_id: number | null
  customer_contract?: { id: number, code: string, create_user?: UserReference | null } | null
  status: Code<'PRODUCT_DETAIL_STATUS'>
  status_name?: string
  status_tag_class?: string
  /** Position in the queue of the orders that are in production. */
  sort_num?: number
  level?: Code<'PRODUCE_BILL_LEVEL'> | null
  parent_id?: number | null
  priority_configure?: NamedOption | null
  start_produce_date: string
  end_produce_date: string
  is_overdue?: boolean
  overdue_day?: number
  craft_list?: { craft_name: string }[]
  finish_craft_percent?: number
  finish_craft_count?: number
  all_craft_count?: number
  delivery_date: string
  remark: string
  attachments: FileRecord[]
  create_user_id: number
  create_user?: UserReference | null
  fieldValueList?: FieldValue[]
}

/** The production orders for one contract. */
export interface ProduceProject extends StoredRecord {
  code: string
  name: string
  customer_contract_id: number
  /** 1: not started, 2: in production, 3: finished */
  status: 1 | 2 | 3
  sort_num?: number
  produce_bill_total_count?: number
  finish_produce_bill_count?: number
  produce_bill_total_plan_num?: number
  produce_bill_craft_total_count?: number
  finish_produce_bill_craft_count?: number
  /** In percent. */
  produce_bill_progress?: number
  project_progress?: number
  create_user_id: number
  create_user?: UserReference | null
  fieldValueList?: FieldValue[]
}

export interface PurchaseBill extends StoredRecord {
  code: string
  name: string
  supplier_id: number
  supplier?: Supplier | null
  customer_contract_id: number | null
  customer_contract?: { id: number, code: string } | null
  money?: number
  already_payment_money?: number
  /** In percent. */
  payment_progress?: number
  purchase_total_num?: number
  already_stock_in_num?: number
  purchase_user_id: number
  purchase_user?: UserReference | null
  remark: string
  /** 1: approved, 2: rejected, 3: pending */
  audit_status: 1 | 2 | 3
  audit_status_name?: string
  audit_status_tag_class?: string
  /** 1 if the bill has been paid in full. */
  settle_status?: Bool
  settle_status_name?: string
  settle_status_tag_class?: string
  fieldValueList?: FieldValue[]
}
