import type { Bool, FieldValue, NamedOption, StoredRecord } from './common'

export interface EnterpriseRecord {
  id: number
  name: string
  /** Not empty: the enterprise uses WeCom. */
  permanent_code?: string
  corpid?: string
  /** Carried by the links with which its people recommend the app. */
  invite_code?: string
  enable_new_work_order?: number
  /** Whom the enterprise may ask about the app. */
  service_user?: { service_name: string, service_qr: string } | null
}

/** A person as other records name them; the WeCom ids let its host draw the name. */
export interface PersonName {
  id?: number
  real_name?: string
  avatar?: string
  suite_user_id?: string
}

export interface UserRecord extends PersonName, StoredRecord {
  id: number
  real_name: string
  /** The name with which the person signs in. */
  name?: string
  mobile?: string
  enterprise?: EnterpriseRecord
  work_status_id?: number
  is_enable?: Bool
  /** 1: a name without a sign-in. */
  is_virtual?: Bool
  is_founder?: Bool
  /** The linked WeChat account. */
  openid?: string
  /** The photo by which workstations know the person. */
  face?: string
  role_id?: number
  role?: Role
  team?: NamedOption[]
  team_names?: string
  department_id?: number
  department?: NamedOption
  department_path_ids?: number[]
  department_path_names?: string
  /** The granted functions: ids joined by ",", each followed by "|" and its data permission where it has one. */
  data_fun?: string
  qr_code_url?: string
  /** The crafts on which the person may report work, as the backend keeps them. */
  reportable_craft_ids?: unknown
  fieldValueList?: FieldValue[]
}

/** What lies right below a department, or at the top. */
export interface Organisation {
  user_list?: UserRecord[] | null
  department_list?: NamedOption[] | null
  user_count: number
}

/** The answer of every sign-in. One by a WeChat account that nobody has bound yet carries no token. */
export interface SignInAnswer extends UserRecord {
  wechat_token: string
  enterprise_id: number
  unionid?: string
}

export interface Role extends StoredRecord {
  name: string
  data_fun?: string
}

export interface RightsNode {
  /** 1 own records, 2 those of the team, 3 all */
  data_permission?: number
  [key: string]: RightsNode | number | boolean | undefined
}

export type RightsTree = Record<string, RightsNode>

/** A row of the rights catalogue: a group, or with a `parent_id` a function of a group. */
export interface RightsFunction {
  id: number
  parent_id: number
  name: string
  /** The data permissions that the function offers. */
  fun_data_permission: { data_permission: number }[]
}
