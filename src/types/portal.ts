import type { Code } from '@/enums'
import type { Bool, FieldDefinition, FieldValue, FileRecord, StoredRecord } from './common'
import type { Address, Linkman } from './crm'
import type { Goods, SingleProduct } from './goods'
import type { UserReference } from './user'

/** A production step of a product, for its buyer. */
export interface CraftStep {
  pub_craft_name: string
  report_user_names?: string
  /** Names of the workers, if the step belongs to a production order. Other steps have `report_user_names`. */
  report_work_user_names?: string[]
  quality_user_names?: string
  pub_craft_end_time?: string
  remark?: string
  attachment_list?: FileRecord[]
  /** Photos of the step. Other files are in `attachment_list`. */
  attachmentList?: { full_url: string }[]
}

/** A product, for the page that its QR code opens. */
export interface ScannedProduct extends Omit<SingleProduct, 'in_guarantee' | 'qr_code'> {
  enterprise?: { id: number, name: string } | null
  category_path_names?: string
  qr_code?: { code: string } | null
  traceability_code?: { code: string } | null
  guarantee_date?: string
  in_guarantee?: Code<'GUARANTEE'>
  create_user?: UserReference | null
  resp_user?: (UserReference & { mobile?: string }) | null
  profile?: string
  fieldValueList?: FieldValue[]
}

export interface ScannedProductResponse {
  single: ScannedProduct
  language_data?: Record<string, string> | null
  linkman_list?: Linkman[]
  address_list?: Address[]
  traceability_craft_list?: CraftStep[]
  produce_craft_list?: CraftStep[]
  single_view_show_order_history?: boolean
  /** Whether customers who report a fault can select one of the contacts in `linkman_list`. */
  report_fault_can_select_linkman?: boolean
  /** Extension fields of the form for fault reports. */
  fieldList?: FieldDefinition[]
}

/** Default contact and address of a product's customer. Forms are prefilled with them. */
export interface ContactInfo extends Partial<Pick<
  Address,
  'province_code' | 'city_code' | 'area_code' | 'address' | 'full_address' | 'is_accurate' | 'location'
>> {
  linkman_name?: string
  linkman_mobile?: string
}

/** Contact and address that a customer without an account has saved for later requests. */
export interface SavedContact extends Pick<
  Address,
  'province_code' | 'city_code' | 'area_code' | 'address' | 'full_address' | 'is_accurate' | 'location'
> {
  id?: number
  end_user_id?: number
  linkman_name: string
  linkman_mobile: string
}

/** A product that a customer adds to a request. */
export type AddedProduct = Pick<SingleProduct, 'id' | 'code' | 'customer_id' | 'goods'>

/**
 * An item of a request form that the enterprise has designed: the products, the goods, the contact, or an extension
 * field.
 */
export type RequestFormItem = { type: 'single' | 'goods' | 'linkman', label: string, must_fill: Bool } | FieldDefinition

/** An entry in the service history of a product: a customer's request or a work order. */
export interface ServiceRequest extends StoredRecord {
  code: string
  /** 1: work order, 2: request, 4: order with a workflow, 5: request with a form that the enterprise has designed */
  data_type: number
  /** Code from `NEW_DOOR_WORK_ORDER_STATE`. */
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

/** Goods, for the page that their QR code opens. */
export interface ScannedGoods extends Omit<Goods, 'selling_money'> {
  selling_money?: number | string
  cost_money?: number | string
  outsource_money?: number | string
  source_tag_class?: string
  supplier_relation_list?: { is_default: Bool, supplier?: { name: string } }[]
  remark?: string
}

/** A spare part or service that the customer is charged for. */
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

/** A finished work order, for a customer who signs it on their own phone. */
export interface FinishedOrder {
  order: {
    enterprise_id?: number
    type_id?: number
    status: Code<'WORK_ORDER_STATUS'>
    /** URL of the signature, if the customer has signed. */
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
    work_relation_list?: {
      goods?: Partial<Goods> | null
      in_guarantee?: Code<'GUARANTEE'>
      single?: { code: string, avatars?: string[] } | null
    }[]
  }
  field_value_list?: FieldValue[]
  goods_record?: ChargedLine[]
  service_record?: ChargedLine[]
}

/** An item of the form with which staff finish an order. */
export interface FinishFormItem {
  name: string
  label: string
  is_enable: Bool
  must_fill: Bool
}
