import type { Code } from '@/enums'
import type { Bool, FieldType, FieldValue, NamedOption, StoredRecord } from './common'
import type { Device, GoodsRecord } from './device'
import type { SingleProduct } from './goods'
import type { UserReference } from './user'

/** 1: devices of the enterprise, 2: products of customers */
export type MaintenanceType = Code<'MAINTENANCE_TYPE'>

/** A plan for the regular maintenance of devices or products. */
export interface InspectionPlan extends StoredRecord {
  name: string
  type: MaintenanceType
  type_tag_class?: string
  is_enable: Bool
  category_id: number
  category_path_names?: string
  /** Whether a user or a team is responsible. */
  resp_type: Code<'RESPONSIBILITY_TYPE'>
  resp_user?: UserReference | null
  resp_user_names?: string
  resp_team_name?: string
  department?: NamedOption
  belong_team_id: number
  belong_team?: NamedOption
  start_date: string
  end_date: string
  /** Number of days until the plan ends. */
  expiration_days?: number
  cycle_name: string
  /** Hours in which the task can be done, such as "08:00~09:00,16:30~17:30". */
  plan_execute_times: string
  /** Minutes between two reminders. 0 if there are none. */
  notice_cycle: number
  content: string
  inspection_content_id: number
  /** Names separated by a backslash and the letter "n", not by a line break. */
  device_names?: string
  single_names?: string
  customer_names?: string
  device_or_single_count?: number
  finish_task_count?: number
  last_finish_task_finish_time?: string
  /**
   * Number of tasks of this month that weren't done at all (`miss_count`), or only partly or late (`overdue_count`).
   */
  miss_count?: number
  overdue_count?: number
  device_relation_list?: PlanTarget[]
  single_relation_list?: PlanTarget[]
  fieldValueList?: FieldValue[]
}

/** A device or product of a plan, with the number of items on its check sheet. */
export interface PlanTarget {
  device_id?: number
  device?: Device
  single_id?: number
  single?: SingleProduct
  inspection_content_id: number
  content_item_count: number
}

/** The work of one day in a maintenance plan. */
export interface InspectionTask extends StoredRecord {
  plan_id: number
  plan?: InspectionPlan
  type?: MaintenanceType
  /** 1: not started, 2: in progress, 3: finished, 4: not finished in time */
  status?: 1 | 2 | 3 | 4
  /** 1 if the day has passed and nothing was done. */
  has_miss?: Bool
  /** 1 if the day has passed and only a part was done, or if something was done late. */
  has_overdue?: Bool
  date_with_week_name?: string
  start_time: string
  end_time?: string
  cycle_name?: string
  inspection_content_id?: number
  /** Submitted unchanged with each record. */
  field_ids?: string
  department?: NamedOption | null
  team?: NamedOption | null
  resp_user?: UserReference | null
  resp_user_names?: string
  belong_team_id?: number
  belong_team?: NamedOption
  already_exec_count?: number
  device_or_single_count?: number
  device_names?: string
  single_names?: string
}

/** A device or product that is checked. */
export interface CheckedTarget {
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
  resp_user?: UserReference | null
  point_inspection_plan?: SpotCheckPlan | null
}

/** A device or product of a task. `done_status` is 1 if its check sheet has been submitted. */
export interface TaskTarget extends CheckedTarget {
  plan_id: number
  plan_name: string
  inspection_task_id: number
  inspection_content_id: number
  content_items: { id: number }[]
  done_status: Bool | null
}

/** A plan for spot checks, which take place between the regular maintenance. */
export interface SpotCheckPlan extends StoredRecord {
  type: MaintenanceType
  inspection_content_id: number
  belong_team_id: number
  last_execute_time?: string
}

/** Response to the scan of a device's or product's QR code. */
export interface DeviceScanResult {
  device?: CheckedTarget | null
  single?: CheckedTarget | null
  current_task?: InspectionTask | null
  today_task?: InspectionTask[]
  task_list?: InspectionTask[]
}

/** An item of a submitted check sheet, for lists of records. */
export interface CheckedItem {
  label: string
  describe?: string
  type: FieldType
  value: string
  is_exception?: Bool
}

/** A submitted check sheet. */
export interface InspectionRecord extends StoredRecord {
  type: MaintenanceType
  plan_id: number
  device?: CheckedTarget | null
  single?: CheckedTarget | null
  inspection_plan?: NamedOption | null
  /** Repair order that was created from the record. */
  device_order?: { id: number, code: string } | null
  user?: UserReference | null
  belong_team_id: number
  belong_team?: NamedOption
  is_exception?: Bool
  fieldValueList: FieldValue[]
  ext_data?: CheckedItem[]
  goods_record?: GoodsRecord[]
}

export interface SpotCheckRecord extends Omit<InspectionRecord, 'inspection_plan' | 'device_order' | 'goods_record'> {
  point_inspection_plan?: SpotCheckPlan & { device?: CheckedTarget | null, single?: CheckedTarget | null }
}
