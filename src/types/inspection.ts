import type { Bool, FieldType, FieldValue, NamedOption, StoredRecord } from './common'
import type { Device, GoodsRecord } from './device'
import type { SingleProduct } from './goods'
import type { PersonName } from './user'

/** 1: machines of the enterprise's own, 2: products of its customers. */
export type MaintenanceType = 1 | 2

/** What is to be done on machines again and again. */
export interface InspectionPlan extends StoredRecord {
  name: string
  type: MaintenanceType
  type_tag_class?: string
  is_enable: Bool
  category_id: number
  category_path_names?: string
  /** 1: a person does it, 2: a team. */
  resp_type: 1 | 2
  resp_user?: PersonName | null
  resp_user_names?: string
  resp_team_name?: string
  department?: NamedOption
  belong_team_id: number
  belong_team?: NamedOption
  start_date: string
  end_date: string
  /** Days that are left of its period. */
  expiration_days?: number
  cycle_name: string
  /** The hours of a day, several joined by ",". */
  plan_execute_times: string
  /** Minutes between two reminders; 0 for none. */
  notice_cycle: number
  content: string
  inspection_content_id: number
  /** One name a line; the lines are parted by a backslash and the letter n. */
  device_names?: string
  single_names?: string
  customer_names?: string
  device_or_single_count?: number
  finish_task_count?: number
  last_finish_task_finish_time?: string
  /** Tasks of this month that nobody has done, or not in time. */
  miss_count?: number
  overdue_count?: number
  device_relation_list?: PlanObject[]
  single_relation_list?: PlanObject[]
  fieldValueList?: FieldValue[]
}

/** A machine that a plan covers, with the number of items to check on it. */
export interface PlanObject {
  device_id?: number
  device?: Device
  single_id?: number
  single?: SingleProduct
  inspection_content_id: number
  content_item_count: number
}

/** One day's work of a plan. */
export interface InspectionTask extends StoredRecord {
  plan_id: number
  plan?: InspectionPlan
  type?: MaintenanceType
  /** 1 not begun, 2 under way, 3 done, 4 not done in time. */
  status?: 1 | 2 | 3 | 4
  has_miss?: Bool
  has_overdue?: Bool
  date_with_week_name?: string
  start_time: string
  end_time: string
  cycle_name?: string
  inspection_content_id?: number
  /** Goes into the record as it came. */
  field_ids?: string
  department?: NamedOption | null
  team?: NamedOption | null
  resp_user?: PersonName | null
  resp_user_names?: string
  belong_team_id?: number
  belong_team?: NamedOption
  already_exec_count?: number
  device_or_single_count?: number
  device_names?: string
  single_names?: string
}

/** A machine or product that is being checked. */
export interface CheckedObject {
  id: number
  code?: string
  name?: string
  standard?: string
  goods_id?: number
  goods?: { name?: string, avatars?: string[] } | null
  category_path_ids?: number[]
  category_path_names?: string
  avatars?: string[]
  device_status?: NamedOption | null
  resp_user?: PersonName | null
  point_inspection_plan?: SpotCheckPlan | null
}

/** A machine of a task, with whether its sheet has been filled. */
export interface TaskObject extends CheckedObject {
  plan_id: number
  plan_name: string
  inspection_task_id: number
  inspection_content_id: number
  content_items: { id: number }[]
  done_status: Bool | null
}

/** What is looked at on a machine between two maintenances. */
export interface SpotCheckPlan extends StoredRecord {
  type: MaintenanceType
  inspection_content_id: number
  belong_team_id: number
  last_execute_time?: string
}

/** What is known of a machine whose code has been scanned. */
export interface DeviceScanResult {
  device?: CheckedObject | null
  single?: CheckedObject | null
  current_task?: InspectionTask | null
  today_task?: InspectionTask[]
  task_list?: InspectionTask[]
}

/** A checked item as lists of records show it. */
export interface CheckedItem {
  label: string
  describe?: string
  type: FieldType
  value: string
  is_exception?: Bool
}

/** A filled sheet. */
export interface InspectionRecord extends StoredRecord {
  type: MaintenanceType
  plan_id: number
  device?: CheckedObject | null
  single?: CheckedObject | null
  inspection_plan?: NamedOption | null
  /** The repair order that was made of it. */
  device_order?: { id: number, code: string } | null
  user?: PersonName | null
  belong_team_id: number
  belong_team?: NamedOption
  is_exception?: Bool
  fieldValueList: FieldValue[]
  ext_data?: CheckedItem[]
  goods_record?: GoodsRecord[]
}

export interface SpotCheckRecord extends Omit<InspectionRecord, 'inspection_plan' | 'device_order' | 'goods_record'> {
  point_inspection_plan?: SpotCheckPlan & { device?: CheckedObject | null, single?: CheckedObject | null }
}
