import type { Code } from '@/enums'
import type { LogPart } from '@/utils/util'
import type { Bool, FieldDefinition, FieldValue, FileRecord } from './common'
import type { Goods } from './goods'
import type { ChargedLine } from './portal'
import type { PersonName } from './user'

/** Somebody whom the customer may call. */
export interface Handler extends PersonName {
  mobile?: string
}

/** What was done at the end of a work order, and what it costs. */
export interface HandlingRecord {
  finish_content?: string
  /** What the enterprise's own form asked for. */
  ext_field?: { field: FieldDefinition, field_name: string, the_value: unknown }[]
  stock_money?: number | string
  service_money?: number | string
  off_price?: number | string
  money?: number | string
  stock_list?: ChargedLine[]
  service_list?: (ChargedLine & { name: string })[]
}

/** One entry of the log, oldest first, as customers may see it. */
export interface ProgressEntry {
  /** The code of the step that it belongs to. */
  operation_type: number
  /** A text or its parts, in which people and departments are named. */
  content?: string | LogPart[]
  created_at?: string
  updated_at?: string
  score?: number | string
  node?: { remark?: string } | null
  node_info?: { handlers?: Handler[], address?: string, json?: HandlingRecord } | null
  operator?: PersonName | null
}

/** A product of a request, or goods without a number of their own. */
export interface RelatedItem {
  goods?: Partial<Goods> | null
  single?: { code?: string, in_guarantee?: Code<'GUARANTEE'>, avatars?: string[] } | null
}

/** What every kind of request tells of itself. */
export interface RequestFacts {
  id?: number
  code?: string
  linkman_name?: string
  linkman_mobile?: string
  full_address?: string
  content?: string
  attachments?: FileRecord[]
}

/** By the customer's own survey, by a call of the enterprise, or by both. */
export interface VisitFacts {
  is_auto_visit?: Bool
  is_manual_visit?: Bool
  auto_visit_time?: string | null
  manual_visit_time?: string | null
}

export interface ProgressWorkOrder extends RequestFacts {
  status?: Code<'WORK_ORDER_STATUS'>
  scene_type?: Code<'SCENE_TYPE'>
  /** The codes of the steps that this order goes through. */
  operation_steps?: number[]
  handlers?: { user?: Handler | null }[]
  type_id?: number
  sign?: string
  work_relation_list?: RelatedItem[]
}

export interface SendRepairOrder extends RequestFacts, VisitFacts {
  status?: Code<'WORK_ORDER_SEND_REPAIR_STATUS'>
  operation_steps?: number[]
  single?: (RelatedItem['single'] & { goods?: Partial<Goods> | null }) | null
  /** The parcel to the repair centre. */
  return_express_number?: string
  /** The parcel back to the customer. */
  ship_express_number?: string
  settle_status?: Code<'SETTLE_STATUS'>
  money?: number | string
  end_user_id?: number
  enterprise_id?: number
  sign?: string
}

/** What a node of the flow wants of the customer. */
export interface NodeConfig {
  enable_need_customer_sign_confirm?: Bool | boolean | ''
  wechat_collection_code_img?: string
  alipay_collection_code_img?: string
}

/** One node of the path that an order takes through the flow engine. */
export interface FlowNode {
  id: number
  node_uuid: string
  last_node_uuid?: string
  next_node_uuid?: string
  node_type: Code<'FLOW_NODE_TYPE'>
  title: string
  description?: string
  is_exec: Bool
  updated_at?: string
  config_json_map?: NodeConfig | null
  /** May be the JSON text. */
  config_json?: NodeConfig | string | null
  /** JSON text: what the node's form asks for. */
  form_json?: string
  /** JSON text: who receives the customer's parcel. */
  send_repair_address_json?: string
  full_address?: string
  new_work_order_id?: number
  node_info?: { node_type?: Code<'FLOW_NODE_TYPE'>, money?: number | string } | null
  result_json?: unknown
}

/** What came of a node that has run. */
export interface ExecutedNode {
  id: number
  node_uuid?: string
  plan_time?: string
  remark?: string
  detection_user?: PersonName | null
  detection_content?: string
  sign_for_express_number?: string
  linkman_name?: string
  linkman_mobile?: string
  region_address?: string
  address?: string
  shipper?: PersonName | null
  ship_express_number?: string
  exec_user?: PersonName | null
  customer_sign?: string
  sign?: string
  config_json?: NodeConfig | null
  finish_content_str?: string
}

export interface FlowOrder extends RequestFacts, VisitFacts {
  status?: Code<'FLOW_NODE_STATUS_TYPE'>
  handlers?: { user?: Handler | null }[]
  /** All nodes, also those between the ones of the path. */
  node_list?: Pick<FlowNode, 'node_uuid' | 'node_type' | 'last_node_uuid'>[]
  executedNodeList?: ExecutedNode[]
  enterprise_id?: number
  end_user_id?: number
  sign?: string
  work_relation_list?: RelatedItem[]
}

/** A request on a form of the enterprise's own. */
export interface OwnFormRequest {
  code?: string
  source_name?: string
  created_at?: string
  single?: (NonNullable<RelatedItem['single']> & { goods?: Partial<Goods> | null })[]
  goods?: Partial<Goods>[]
}

/** How far a request has come: the customer's side of whatever order was made of it. */
export interface ProgressRecord {
  order?: ProgressWorkOrder | null
  feedback?: (RequestFacts & { feedback_relation_list?: RelatedItem[] }) | null
  send_repair?: SendRepairOrder | null
  new_order?: FlowOrder | null
  new_feedback?: OwnFormRequest | null
  log_list?: { data?: ProgressEntry[] } | null
  path_list?: FlowNode[]
}

/** What was found on a product. */
export interface DetectionRecord {
  single?: SendRepairOrder['single']
  /** The kinds of faults in one text. */
  faults?: string
  detection_user?: PersonName | null
  detection_content?: string
  fieldValueList?: FieldValue[]
  /** The sheets that were filled in. */
  detection_list?: { detection_template?: { title?: string } | null, fieldValueList?: FieldValue[] }[]
}

/** What the repair of a product that was sent in will cost. */
export interface RepairQuotationAnswer {
  send_repair?: Pick<SendRepairOrder, 'status' | 'sign'> & { off_price?: number | string, repair_content?: string, enterprise?: NodeConfig | null }
  goods_record?: ChargedLine[]
  service_record?: ChargedLine[]
}

/** One entry of the form on which an enterprise quotes. */
export interface QuotationItem {
  name: string
  label: string
  is_enable: Bool
  /** 2: a field of the enterprise's own. */
  is_system_definition: Bool
  order_number?: number
}

/** What an order on its enterprise's own way will cost. */
export interface FlowQuotationAnswer {
  customer_sign?: string
  config_json?: NodeConfig | null
  /** A list of `QuotationItem` or its JSON text. */
  form_json?: string | QuotationItem[]
  fieldValueList?: FieldValue[]
  goods_list?: ChargedLine[]
  service_list?: ChargedLine[]
  off_price?: number | string
  repair_content?: string
}
