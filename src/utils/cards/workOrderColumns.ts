import type { CardColumn } from '@/types/card'

type WorkOrderColumn = Partial<CardColumn> & {
  /** How the card renders the value, if this differs from `type`. */
  displayType?: string
}

/**
 * Card columns for the attributes of work orders. Each entry only has the settings that differ from a text column, so
 * `{}` is a text column with the same key.
 */
export const workOrderColumns: Record<string, WorkOrderColumn> = {
  pause_reason: {},
  handlers: { type: 'userChildArr', childIndex: 'user', default: true },
  helpers: { type: 'userChildArr', childIndex: 'user' },
  km: {},
  source_name: {},
  finish_time: {},
  created_at: {},
  customer_id: { dataIndex: 'customer.name' },
  goods_name: { dataIndex: 'goods_names' },
  type_id: { dataIndex: 'type.name', type: 'tag', default: true },
  plan_service_time: {},
  fault_list: { dataIndex: 'category', default: true },
  content: { default: true },
  scene_type: { type: 'enums_tag', enumsIndex: 'SCENE_TYPE.SCENE', colorIndex: 'scene_type_tag_class' },
  finish_content: {},
  linkman_name: {},
  linkman_mobile: { type: 'phone' },
  mobile: { type: 'phone' },
  address: {},
  plan_time: {},
  attachment_list: { type: 'attachments' },
  off_price: { type: 'number' },
  repair_content: {},
  totalCost: { type: 'number', displayType: 'txt' },
  money: { type: 'number' },
  payment_code: { type: 'attachments' },
  customer_sign: { type: 'attachments' },
  recipient_id: { dataIndex: 'recipient', type: 'user' },
  sign_for_express_number: { type: 'express_number' },
  express_service_id: { dataIndex: 'express_service.name', objIndex: '.name' },
  express_number: { type: 'express_number' },
  shipper_id: { dataIndex: 'shipper', type: 'user' },
  detection_user_id: { dataIndex: 'detection_user', type: 'user' },
  single_ids: { cardIndex: 'goods_names', dataIndex: 'goods_names', type: 'local', displayType: 'txt', title: 'single.name', appTitle: 'single.name', formIndex: 'single_ids' },
  remark: {},
  single_code_array: {},
  team_id: { dataIndex: 'team.name', default: true },
  detection_content: {},
}
