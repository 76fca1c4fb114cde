import type { Code } from '@/enums'
import type { Bool, FieldValue, LogEntry, NamedOption, StoredRecord } from './common'
import type { Goods } from './goods'
import type { UserReference } from './user'

/** A machine that belongs to the enterprise. */
export interface Device extends StoredRecord {
  code: string
  name: string
  standard: string
  avatars: string[]
  device_status_id: number
  device_status?: NamedOption | null
  /**
   * Missing or an empty object if the device has no QR code. `code` is the printed number, `code_url` the content of the
   * QR code.
   */
  device_qr_code?: { code: number, code_url: string } | null
  /** Set if the user has found the device by scanning its QR code. */
  qr_id?: string
  category_id: number | null
  category_path_ids?: number[]
  category_path_names?: string
  workshop_id: number | null
  workshop_path_ids?: number[]
  workshop_path_names?: string
  produce_line_id: number | null
  produce_line?: Pick<NamedOption, 'name'> | null
  team_id: number | null
  team?: Pick<NamedOption, 'name'> | null
  resp_user_id: number | null
  resp_user?: UserReference & { team_id?: number | null } | null
  is_enable: Bool
  is_have_plan?: Bool
  has_bind?: Bool
  material_list?: MaterialLine[]
  editAccessible?: boolean
  delAccessible?: boolean
  /** For devices of a repair order: 1 if the user may open the device's page. */
  show_device?: Bool
  fieldValueList?: FieldValue[]
}

/** A material that a device consists of. */
export interface MaterialLine {
  goods_id: number
  goods?: Goods | null
  num: number
  stock_total_num?: number
  remark?: string
}

/** A device of a repair order or receipt, as it is submitted. `device_status_id` is the new status of the device. */
export interface DeviceItem {
  id: number
  device_status_id?: number
  /** Team of the user who is responsible for the device. Only set after the user has selected devices. */
  team_id?: number | null
}

/** A spare part that was used, as the backend returns it. */
export interface GoodsRecord {
  id: number
  /** Stock record that the part was taken from. */
  stock_id: number
  goods?: Goods | null
  goods_name?: string
  out_ware_name?: string
  out_ware?: NamedOption | null
  number: number
  sale_price: number
  total_money?: number
}

/**
 * A repair order for one or more devices, with the receipt of the repair. Times of steps that haven't happened yet are
 * empty.
 */
export interface DeviceOrder extends StoredRecord {
  code: string
  status: Code<'DEVICE_ORDER_STATUS'>
  status_name?: string
  status_color?: string
  status_tag_class?: string
  /** 1 if the receipt has to be approved. */
  is_need_audit: Bool
  belong_team_id: number | null
  belong_team?: Pick<NamedOption, 'name'> | null
  handler_ids: number[]
  handlers?: UserReference[]
  /** `isTxt` marks a text that isn't the name of a user, such as a team. */
  handler_user?: (UserReference & { isTxt?: boolean })[]
  handler_names?: string
  /** Team that has to accept the order, if no user has been assigned yet. */
  department_path_names?: string
  create_user_id?: number
  create_user?: UserReference | null
  create_user_real_name?: string
  receive_time: string
  finish_time: string
  audit_user_id: number | null
  audit_user?: UserReference | null
  audit_time: string
  audit_remark: string
  profile: string
  fieldValueList?: FieldValue[]
  device_order_relation_list: { device_id: number, device?: Device }[]
  /** Names separated by a backslash and the letter "n", not by a line break. */
  device_names?: string
  /** Maintenance record in which the fault was found. */
  inspection_record_id: number | null
  total_use_second_time?: number
  total_use_time?: string
  repair_use_time?: string
  finish_field_value_list: FieldValue[]
  finish_sign: string | null
  is_sign?: Bool
  is_sign_name?: string
  is_sign_tag_class?: string
  goods_record: GoodsRecord[]
  log_list?: LogEntry[]
  /** Whether the signed-in user may accept, transfer or finish the order. */
  receiveAccessible?: boolean
  transferAccessible?: boolean
  is_allow_finish?: boolean
}

export type DeviceOrderCounts = Record<'total' | 'dispatch' | 'wait_receive' | 'executing' | 'wait_audit' | 'reject' | 'finish', number>
