import type { ModuleSettings, NamedOption } from '@/types/common'
import type { GeocodedPlace } from '@/types/place'
import type { EnterpriseRecord, RightsTree, SignInAnswer, UserRecord } from '@/types/user'
import { _get, _post_enterprise, _post_form, quietPaths } from '@/utils/appRequest'
import type { Params } from '@/utils/request'
import { postForApp } from './endpoint'
import type { Id } from './endpoint'
import { simpleRequest } from './myRequest'
import type { Callbacks } from './myRequest'

interface Branding {
  is_brand?: number
  enterprise_name?: string
  mp_qrcode?: string
  logo?: string
}

export const enterpriseDetail = postForApp<EnterpriseRecord, Id>('/enterprise/detail')
export const userInfo = postForApp<UserRecord>('/user/info')
/** Loads the signed-in user, and the work statuses that they can select. */
export const mine = postForApp<{ user_info?: UserRecord, work_status?: NamedOption[] }>('/wechat/mine')
export const funTree = postForApp<RightsTree>('/user/fun_tree')
export const languagePacks = postForApp<{ name: string, value: string }[]>('/language_packs/get_by_enterprise')
export const settingsByModule = postForApp<ModuleSettings, { module_name_array: string[] }>('/enterprise_config/batch_get_by_module')
export const notReadMsgCount = postForApp<{ not_read_msg_count?: number } | null>('/msg/not_read_msg_count')

/** Signs in without user interaction, with a code from WeChat. */
export const renewByWechat = postForApp<SignInAnswer, { code: string }>('/user/login_by_wechat_code')
export const renewByWeCom = postForApp<SignInAnswer, { code: string, suite_value?: number | string }>('/work_chat/login_by_wechat_code')

export const placeOfPosition = postForApp<GeocodedPlace | null, { location: string }>('/enterprise/location2address_by_miniapp')
export const uploadLocation = postForApp<unknown, { location: string, address?: string }>('/user/upload_location')

export const latestVersionPath = '/orv_app_version/get_latest_versions'
export const latestVersion = postForApp<{ version_number?: string | number } | null>(latestVersionPath)
export const releaseNews = postForApp<{ v?: { title: string, profile: string } } | null>('/versions/now_push_versions')
export const releaseNewsRead = postForApp('/user/read_version')

/** Creates an operation that resolves with undefined if it fails. */
function forBranding<T>(road: typeof _post_enterprise, path: string) {
  return (params: Params) =>
    new Promise<T | undefined>(resolve => road(path, params, resolve, undefined, () => resolve(undefined)))
}
const brandingPaths = ['/enterprise/get_mini_app_setting', '/enterprise/get_tencent_map_key']
/** Loads the name and logo of the app. Works without sign-in. */
export const appSetting = forBranding<{ data?: Branding }>(_post_enterprise, brandingPaths[0])
export const tencentMapKey = forBranding<{ data?: string }>(_post_form, brandingPaths[1])
export const silenceBranding = () => brandingPaths.forEach(path => quietPaths.add(path))

export const wxappBase = (then: (body: { data: { wxapp: unknown } }) => void) => _get('/wxapp/base', {}, then)
export const saveWxappFormId = postForApp<unknown, { formId: string }>('/wxapp.formId/save')

/** Errors aren't shown to the user, but passed to `fail`. */
export const addEnterprise = (callbacks: Callbacks<SignInAnswer>) => simpleRequest({ ...callbacks, url: '/enterprise/add_enterprise' })

export const uploadPaths = {
  file: '/upload/file',
  picture: '/upload/img',
  avatar: '/upload/update_avatar',
  goodsPicture: '/upload/upload_goods_avatar',
} as const
