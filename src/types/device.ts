import type { Code } from '@/enums'
import type { Bool, FieldValue, LogEntry, NamedOption, StoredRecord } from './common'
import type { Goods } from './goods'
import type { PersonName } from './user'

/** A machine of the enterprise's own, with its place and whoever looks after it. */
export interface Device extends StoredRecord {
  code: string
  name: string
  standard: string
  avatars: string[]
  device_status_id: number
  device_status?: NamedOption | null
  /** Empty when no code is bound. `code` is the printed number, `code_url` what the picture of the code says. */
  device_qr_code?: { code: number, code_url: string } | null
  /** The code by which somebody has just found it. */
  qr_id?: string
  category_id: number | null
  category_path_ids?: number[]
  category_path_names?: string
  workshop_id: number | null
  workshop_path_ids?: number[]
  workshop_path_names?: string
  produce_line_id: number | null
  produce_line?: NamedOption | null
  team_id: number | null
  team?: NamedOption | null
  resp_user_id: number | null
  resp_user?: PersonName & { team_id?: number | null } | null
  is_enable: Bool
  is_have_plan?: Bool
  has_bind?: Bool
  material_list?: MaterialLine[]
  editAccessible?: boolean
  delAccessible?: boolean
  /** In a repair order: whether its detail page may be opened from there. */
  show_device?: Bool
  fieldValueList?: FieldValue[]
}

/** A material from which a device is built. */
export interface MaterialLine {
  goods_id: number
  goods?: Goods | null
  num: number
  stock_total_num?: number
  remark?: string
}

/** A device as orders and receipts send it: with the status in which it is left. */
export interface DeviceItem {
  id: number
  device_status_id?: number
  /** The team of whoever looks after it; only known of devices that have just been chosen. */
  team_id?: number | null
}

/** A spare part that was used, as it is read back. */
export interface GoodsRecord {
  id: number
  /** The stock row from which it was taken. */
  stock_id: number
  goods?: Goods | null
  goods_name?: string
  out_ware_name?: string
  out_ware?: NamedOption | null
  number: number
  sale_price: number
  total_money?: number
}

/** A fault on one or more devices, from its report to the audited receipt. Times that have not come are empty. */
export interface DeviceOrder extends StoredRecord {
  code: string
  status: Code<'DEVICE_ORDER_STATUS'>
  status_name?: string
  status_color?: string
  status_tag_class?: string
  /** 1: the receipt has to pass an audit. */
  is_need_audit: Bool
  belong_team_id: number | null
  belong_team?: NamedOption | null
  handler_ids: number[]
  handlers?: PersonName[]
  /** `isTxt` marks what stands in for people and is no name. */
  handler_user?: (PersonName & { isTxt?: boolean })[]
  handler_names?: string
  /** Whom the order waits for while nobody of a team has taken it. */
  department_path_names?: string
  create_user_id?: number
  create_user?: PersonName | null
  create_user_real_name?: string
  receive_time: string
  finish_time: string
  audit_user_id: number | null
  audit_user?: PersonName | null
  audit_time: string
  audit_remark: string
  profile: string
  fieldValueList?: FieldValue[]
  device_order_relation_list: { device_id: number, device?: Device }[]
  /** One device a line; the lines are parted by a backslash and the letter n. */
  device_names?: string
  /** The maintenance record that found the fault. */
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
  /** What the signed-in user may do with it. */
  receiveAccessible?: boolean
  transferAccessible?: boolean
  is_allow_finish?: boolean
}

/** The number of repair orders by status. */
export type DeviceOrderCounts = Record<'total' | 'dispatch' | 'wait_receive' | 'executing' | 'wait_audit' | 'reject' | 'finish', number>
