import type { Code } from '@/enums'
import type { Bool, FieldDefinition, FieldValue, FileRecord, StoredRecord } from './common'
import type { Address, Linkman } from './crm'
import type { Goods, SingleProduct } from './goods'
import type { PersonName } from './user'

/** A step in the making of a product, as its buyer may see it. */
export interface CraftStep {
  pub_craft_name: string
  report_user_names?: string
  /** Production bills name the workers one by one. */
  report_work_user_names?: string[]
  quality_user_names?: string
  pub_craft_end_time?: string
  remark?: string
  attachment_list?: FileRecord[]
  /** Photos of the step. */
  attachmentList?: { full_url: string }[]
}

/** One sold product, as the page behind its code shows it. */
export interface ScannedProduct extends Omit<SingleProduct, 'in_guarantee' | 'qr_code'> {
  enterprise?: { id: number, name: string } | null
  category_path_names?: string
  qr_code?: { code: string } | null
  traceability_code?: { code: string } | null
  guarantee_date?: string
  in_guarantee?: Code<'GUARANTEE'>
  create_user?: PersonName | null
  resp_user?: (PersonName & { mobile?: string }) | null
  profile?: string
  fieldValueList?: FieldValue[]
}

export interface ScannedProductAnswer {
  single: ScannedProduct
  language_data?: Record<string, string> | null
  linkman_list?: Linkman[]
  address_list?: Address[]
  traceability_craft_list?: CraftStep[]
  produce_craft_list?: CraftStep[]
  single_view_show_order_history?: boolean
  /** The customer may take one of the known contacts, and finds the first one filled in. */
  report_fault_can_select_linkman?: boolean
  /** What the enterprise asks for in a report beyond the usual. */
  fieldList?: FieldDefinition[]
}

/** Who reports, and where the product stands: the contact and the address that are marked as default. */
export interface ContactInfo extends Partial<Pick<Address, 'province_code' | 'city_code' | 'area_code' | 'address' | 'full_address' | 'is_accurate' | 'location'>> {
  linkman_name?: string
  linkman_mobile?: string
}

/** Whom to call and where to go, as customers without an account keep it for their next request. */
export interface EndUserAddress extends Pick<Address, 'province_code' | 'city_code' | 'area_code' | 'address' | 'full_address' | 'is_accurate' | 'location'> {
  id?: number
  end_user_id?: number
  linkman_name: string
  linkman_mobile: string
}

/** A machine that a customer adds to a request. */
export type AddedProduct = Pick<SingleProduct, 'id' | 'code' | 'customer_id' | 'goods'>

/** An entry of a form that an enterprise has put together: the products, the goods, the contact, or a field of its own. */
export type OwnFormItem = { type: 'single' | 'goods' | 'linkman', label: string, must_fill: Bool } | FieldDefinition

/** What one customer asked for, and what came of it. */
export interface ServiceRequest extends StoredRecord {
  code: string
  /** 1 a work order, 2 a request, 4 an order of the flow engine, 5 a request on a form of the enterprise's own */
  data_type: number
  feedback_type?: number
  status_name: string
  status_tag_class: string
  is_pause?: Bool
  handler_avatar?: string[]
  source_name?: string
  fault_list?: Partial<Record<'fault1_category' | 'fault2_category' | 'fault3_category', { name: string }>>[]
  content: string
  finish_content?: string
}

export interface Complaint extends StoredRecord {
  single?: { code: string, goods?: Pick<Goods, 'name'> | null } | null
  customer?: { name: string } | null
  linkman_name: string
  linkman_mobile: string
  content: string
  attachments?: FileRecord[]
  problem_analysis?: string
  status_name: string
  status_tag_class: string
}

/** An article, as the page behind its code shows it. */
export interface ScannedGoods extends Omit<Goods, 'selling_money'> {
  selling_money?: number | string
  cost_money?: number | string
  outsource_money?: number | string
  source_tag_class?: string
  supplier_relation_list?: { is_default: Bool, supplier?: { name: string } }[]
  remark?: string
}

/** A spare part or a service that was charged. */
export interface ChargedLine {
  id?: number
  goods?: Partial<Goods> | null
  goods_name?: string
  service?: { name: string } | null
  out_ware_name?: string
  number: number | string
  sale_price: number | string
  total_money: number | string
}

/** What was done for a customer, who signs for it from afar. */
export interface FinishedOrder {
  order: {
    enterprise_id?: number
    type_id?: number
    status: Code<'WORK_ORDER_STATUS'>
    /** The stored signature, if there is one. */
    sign?: string
    is_remote_sign?: Bool
    finish_content?: string
    off_price?: number | string
    money?: number | string
    content?: string
    customer?: { name: string } | null
    linkman_mobile?: string
    full_address?: string
    attachments?: FileRecord[]
    work_relation_list?: { goods?: Partial<Goods> | null, in_guarantee?: Code<'GUARANTEE'>, single?: { code: string, avatars?: string[] } | null }[]
  }
  field_value_list?: FieldValue[]
  goods_record?: ChargedLine[]
  service_record?: ChargedLine[]
}

/** One entry of the form with which an enterprise finishes its orders. */
export interface FormEntry {
  name: string
  label: string
  is_enable: Bool
  must_fill: Bool
}
