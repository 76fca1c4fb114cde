import type { Code } from '@/enums'
import type { LogPart } from '@/utils/util'
import type { Bool, FieldValue, FileRecord } from './common'
import type { Goods } from './goods'
import type { ChargedLine } from './portal'
import type { UserReference } from './user'

/** A staff member whom the customer can call. */
export interface Handler extends UserReference {
  mobile?: string
}

/** Work and costs of a finished work order. */
export interface FinishReport {
  finish_content?: string
  /** Values of the form's extension fields. */
  ext_field?: FieldValue[]
  stock_money?: number | string
  service_money?: number | string
  off_price?: number | string
  money?: number | string
  stock_list?: ChargedLine[]
  service_list?: (ChargedLine & { name: string })[]
}

/** A log entry that is visible to the customer. Logs start with the oldest entry. */
export interface ProgressEntry {
  /** Code of the step that the entry belongs to. */
  operation_type: number
  /** A text, or its parts if it contains names of users or departments. */
  content?: string | LogPart[]
  created_at?: string
  updated_at?: string
  score?: number | string
  node?: { remark?: string } | null
  node_info?: { handlers?: Handler[], address?: string, json?: FinishReport } | null
  operator?: UserReference | null
}

/** A product of a request, or goods if there is no product number. */
export interface RequestedProduct {
  goods?: Partial<Goods> | null
  single?: { code?: string, in_guarantee?: Code<'GUARANTEE'>, avatars?: string[] } | null
}

/** Fields of all kinds of customer requests and the orders for them. */
export interface RequestFields {
  id?: number
  code?: string
  linkman_name?: string
  linkman_mobile?: string
  full_address?: string
  content?: string
  attachments?: FileRecord[]
}

/** How the enterprise asks whether the customer is satisfied: with a survey (`auto`), a call (`manual`), or both. */
export interface SatisfactionFields {
  is_auto_visit?: Bool
  is_manual_visit?: Bool
  auto_visit_time?: string | null
  manual_visit_time?: string | null
}

export interface ProgressWorkOrder extends RequestFields {
  status?: Code<'WORK_ORDER_STATUS'>
  scene_type?: Code<'SCENE_TYPE'>
  /** Codes of the steps that this order has. */
  operation_steps?: number[]
  handlers?: { user?: Handler | null }[]
  type_id?: number
  sign?: string
  work_relation_list?: RequestedProduct[]
}

export interface SendRepairOrder extends RequestFields, SatisfactionFields {
  status?: Code<'WORK_ORDER_SEND_REPAIR_STATUS'>
  operation_steps?: number[]
  single?: (RequestedProduct['single'] & { goods?: Partial<Goods> | null }) | null
  /** Tracking number of the parcel to the repair center. */
  return_express_number?: string
  /** Tracking number of the parcel back to the customer. */
  ship_express_number?: string
  settle_status?: Code<'SETTLE_STATUS'>
  money?: number | string
  end_user_id?: number
  enterprise_id?: number
  sign?: string
}

/**
 * Settings of a workflow step, or of the enterprise for repair quotations: whether the customer has to sign, and the QR
 * codes for payments.
 */
export interface StepSettings {
  enable_need_customer_sign_confirm?: Bool | boolean | ''
  wechat_collection_code_img?: string
  alipay_collection_code_img?: string
}

/** A step in the workflow of an order. Enterprises design these workflows themselves. */
export interface WorkflowStep {
  id: number
  node_uuid: string
  last_node_uuid?: string
  next_node_uuid?: string
  node_type: Code<'FLOW_NODE_TYPE'>
  title: string
  description?: string
  is_exec: Bool
  updated_at?: string
  config_json_map?: StepSettings | null
  /** An object or its JSON text. */
  config_json?: StepSettings | string | null
  /** JSON text with the fields of the step's form. */
  form_json?: string
  /** JSON text with the recipient of the customer's parcel. */
  send_repair_address_json?: string
  full_address?: string
  new_work_order_id?: number
  node_info?: { node_type?: Code<'FLOW_NODE_TYPE'>, money?: number | string } | null
  result_json?: unknown
}

/** Result of a finished step. */
export interface StepResult {
  id: number
  node_uuid?: string
  plan_time?: string
  remark?: string
  detection_user?: UserReference | null
  detection_content?: string
  sign_for_express_number?: string
  linkman_name?: string
  linkman_mobile?: string
  region_address?: string
  address?: string
  shipper?: UserReference | null
  ship_express_number?: string
  exec_user?: UserReference | null
  customer_sign?: string
  sign?: string
  config_json?: StepSettings | null
  finish_content_str?: string
}

export interface WorkflowOrder extends RequestFields, SatisfactionFields {
  status?: Code<'FLOW_NODE_STATUS_TYPE'>
  handlers?: { user?: Handler | null }[]
  /** All steps, including the conditions, which `path_list` doesn't contain. */
  node_list?: Pick<WorkflowStep, 'node_uuid' | 'node_type' | 'last_node_uuid'>[]
  executedNodeList?: StepResult[]
  enterprise_id?: number
  end_user_id?: number
  sign?: string
  work_relation_list?: RequestedProduct[]
}

/** A request with a form that the enterprise has designed. */
export interface CustomFormRequest {
  code?: string
  source_name?: string
  created_at?: string
  single?: (NonNullable<RequestedProduct['single']> & { goods?: Partial<Goods> | null })[]
  goods?: Partial<Goods>[]
}

/**
 * Progress of a customer's request: the request itself (`feedback` or `new_feedback`), and the order that was created
 * from it (`order`, `send_repair` or `new_order`).
 */
export interface ProgressRecord {
  order?: ProgressWorkOrder | null
  feedback?: (RequestFields & { feedback_relation_list?: RequestedProduct[] }) | null
  send_repair?: SendRepairOrder | null
  new_order?: WorkflowOrder | null
  new_feedback?: CustomFormRequest | null
  log_list?: { data?: ProgressEntry[] } | null
  path_list?: WorkflowStep[]
}

/** Result of the examination of a product. */
export interface DetectionRecord {
  single?: SendRepairOrder['single']
  /** Names of the fault types, as one text. */
  faults?: string
  detection_user?: UserReference | null
  detection_content?: string
  fieldValueList?: FieldValue[]
  /** Forms that the technician has filled in. */
  detection_list?: { detection_template?: { title?: string } | null, fieldValueList?: FieldValue[] }[]
}

/** Quotation for the repair of a product that the customer has sent in. */
export interface RepairQuotationResponse {
  send_repair?: Pick<SendRepairOrder, 'status' | 'sign'> & {
    off_price?: number | string
    repair_content?: string
    enterprise?: StepSettings | null
  }
  goods_record?: ChargedLine[]
  service_record?: ChargedLine[]
}

/** An item that the enterprise can show in its quotations. */
export interface QuotationItem {
  name: string
  label: string
  is_enable: Bool
  /** 2 if it is an extension field. */
  is_system_definition: Bool
  order_number?: number
}

/** Quotation of an order with a workflow. */
export interface FlowQuotationResponse {
  customer_sign?: string
  config_json?: StepSettings | null
  /** An array of `QuotationItem` or its JSON text. */
  form_json?: string | QuotationItem[]
  fieldValueList?: FieldValue[]
  goods_list?: ChargedLine[]
  service_list?: ChargedLine[]
  off_price?: number | string
  repair_content?: string
}
