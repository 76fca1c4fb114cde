import type { Bool, FieldValue, NamedOption, StoredRecord } from './common'
import type { PersonName } from './user'

/** A machine of the enterprise's own, with its place and whoever looks after it. */
export interface Device extends StoredRecord {
  code: string
  name: string
  standard: string
  avatars: string[]
  device_status_id: number
  device_status?: NamedOption | null
  /** Empty when no code is bound. */
  device_qr_code?: { code: string, code_url: string } | null
  qr_id: string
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
  resp_user?: PersonName & { team_id?: number } | null
  is_enable: Bool
  is_have_plan: Bool
  has_bind?: Bool
  material_list?: unknown[]
  editAccessible?: boolean
  delAccessible?: boolean
  fieldValueList?: FieldValue[]
}
