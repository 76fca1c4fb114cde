import type { Bool, FieldValue, NamedOption, StoredRecord } from './common'

export interface EnterpriseRecord {
  id: number
  name: string
  /** Not empty if the enterprise uses WeCom. */
  permanent_code?: string
  corpid?: string
  /** Part of the link with which users recommend the app. */
  invite_code?: string
  enable_new_work_order?: number
  /** Contact for questions about the app. */
  service_user?: { service_name: string, service_qr: string } | null
}

/**
 * Name and photo of a user, as part of other records. If the user has a WeCom account, `real_name` is empty, and WeCom
 * renders the name from `suite_user_id`.
 */
export interface UserReference {
  id?: number
  real_name?: string
  avatar?: string
  suite_user_id?: string
}

export interface UserRecord extends UserReference, StoredRecord {
  id: number
  real_name: string
  /** User name. Users sign in with `mobile` instead. */
  name?: string
  mobile?: string
  enterprise?: EnterpriseRecord
  work_status_id?: number
  is_enable?: Bool
  /** 1 if the user has no account and can't sign in. */
  is_virtual?: Bool
  is_founder?: Bool
  /** ID of the linked WeChat account. */
  openid?: string
  /** Photo for face recognition at workstations. */
  face?: string
  role_id?: number
  role?: Pick<Role, 'name'>
  team?: NamedOption[]
  team_names?: string
  department_id?: number
  department?: NamedOption
  department_path_ids?: number[]
  department_path_names?: string
  /** Permissions: IDs joined by ",". If a permission has a scope (`data_permission`), it follows the ID after "|". */
  data_fun?: string
  qr_code_url?: string
  /** Production steps on which the user may report work. The app submits the value unchanged. */
  reportable_craft_ids?: unknown
  fieldValueList?: FieldValue[]
}

/** Users and departments directly below a department, or on the top level. */
export interface OrganizationLevel {
  user_list?: UserRecord[] | null
  department_list?: NamedOption[] | null
  user_count: number
}

/** Response to all kinds of sign-in. `wechat_token` is missing if no user is linked to the WeChat account. */
export interface SignInResponse extends UserRecord {
  wechat_token: string
  enterprise_id: number
  unionid?: string
}

export interface Role extends StoredRecord {
  name: string
  data_fun?: string
}

export interface PermissionNode {
  /** Scope of the permission. 1: the user's own records, 2: those of the team, 3: all */
  data_permission?: number
  [key: string]: PermissionNode | number | boolean | undefined
}

export type PermissionTree = Record<string, PermissionNode>

/** An entry in the list of permissions. Entries with the `parent_id` 0 are groups. */
export interface PermissionEntry {
  id: number
  parent_id: number
  name: string
  /** Values of `data_permission` that users can select for this permission. */
  fun_data_permission: { data_permission: number }[]
}
