import type { ModuleSettings, NamedOption } from '@/types/common'
import type { GeocodedPlace } from '@/types/place'
import type { EnterpriseRecord, PermissionTree, SignInResponse, UserRecord } from '@/types/user'
import { _get, _post_enterprise, _post_form, silentErrorPaths } from '@/utils/appRequest'
import type { Params } from '@/utils/request'
import { postOrUndefined } from './endpoint'
import type { Id } from './endpoint'
import { simpleRequest } from './myRequest'
import type { RequestOptions } from './myRequest'

interface Branding {
  is_brand?: number
  enterprise_name?: string
  mp_qrcode?: string
  logo?: string
}

export const loadEnterprise = postOrUndefined<EnterpriseRecord, Id>('/enterprise/detail')
export const loadUser = postOrUndefined<UserRecord>('/user/info')
export const loadUserWithWorkStatuses = postOrUndefined<{ user_info?: UserRecord, work_status?: NamedOption[] }>('/wechat/mine')
export const loadPermissionTree = postOrUndefined<PermissionTree>('/user/fun_tree')
export const loadTerms = postOrUndefined<{ name: string, value: string }[]>('/language_packs/get_by_enterprise')
export const loadSettingsByModule = postOrUndefined<ModuleSettings, { module_name_array: string[] }>(
  '/enterprise_config/batch_get_by_module',
)
export const loadUnreadMessageCount = postOrUndefined<{ not_read_msg_count?: number } | null>('/msg/not_read_msg_count')

// Sign-in without user interaction, with a code from WeChat or WeCom.
export const signInByWechatCode = postOrUndefined<SignInResponse, { code: string }>('/user/login_by_wechat_code')
export const signInByWeComCode = postOrUndefined<SignInResponse, { code: string, suite_value?: number | string }>(
  '/work_chat/login_by_wechat_code',
)

/** Like `location2addressByMiniapp`, but resolves with undefined instead of rejecting. */
export const loadAddressOfPosition = postOrUndefined<GeocodedPlace | null, { location: string }>('/enterprise/location2address_by_miniapp')
export const uploadLocation = postOrUndefined<unknown, { location: string, address?: string }>('/user/upload_location')

export const latestVersionPath = '/orv_app_version/get_latest_versions'
export const loadLatestVersion = postOrUndefined<{ version_number?: string | number } | null>(latestVersionPath)
export const loadReleaseNotes = postOrUndefined<{ v?: { title: string, profile: string } } | null>('/versions/now_push_versions')
export const markReleaseNotesRead = postOrUndefined('/user/read_version')

/** Creates an operation that resolves with undefined instead of rejecting. */
function createBrandingOperation<T>(send: typeof _post_enterprise, path: string) {
  return (params: Params) =>
    new Promise<T | undefined>(resolve => send(path, params, resolve, undefined, () => resolve(undefined)))
}
const brandingPaths = ['/enterprise/get_mini_app_setting', '/enterprise/get_tencent_map_key']
/** Loads the name and logo of the app. Works without sign-in. Also resolves with the body of error responses. */
export const loadAppSetting = createBrandingOperation<{ data?: Branding }>(_post_enterprise, brandingPaths[0])
export const loadTencentMapKey = createBrandingOperation<{ data?: string }>(_post_form, brandingPaths[1])
/** Hides the errors of all later branding requests from the user. */
export const silenceBrandingErrors = () => brandingPaths.forEach(path => silentErrorPaths.add(path))

export const wxappBase = (then: (body: { data: { wxapp: unknown } }) => void) => _get('/wxapp/base', {}, then)
export const saveWxappFormId = postOrUndefined<unknown, { formId: string }>('/wxapp.formId/save')

/** Creates an enterprise. Errors are only passed to `fail`, because the path is in `silentErrorPaths`. */
export const addEnterprise = (options: RequestOptions<SignInResponse>) => simpleRequest({ ...options, url: '/enterprise/add_enterprise' })

export const uploadPaths = {
  file: '/upload/file',
  image: '/upload/img',
  avatar: '/upload/update_avatar',
  goodsImage: '/upload/upload_goods_avatar',
} as const
