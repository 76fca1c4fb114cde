import { Enums } from '@/enums'
import { gaodeAddress } from '@/host/mapService'
import { askPermission, isLocationOn, locate, mayLocateInBackground, openSettings } from '@/host/position'
import type { Position } from '@/host/position'
import { siteInfo } from '@/siteInfo'
import { dialog } from '@/state/dialog'
import { showError, showFormError } from '@/state/messages'
import { globalData } from '@/state/session'
import { toastService } from '@/state/toast'
import type { GeocodedPlace } from '@/types/place'
import { _post_form } from '@/utils/request'
import { read, write } from '@/utils/storage'
import { mapClient } from './branding'
import { poller } from './poller'

export interface LocationAllInfo {
  /** longitude, "," and latitude */
  accurate_location: string
  address_code?: string
  address?: string
  address_component?: GeocodedPlace
  allAddress?: string
}

const pointText = ({ longitude, latitude }: Position) => `${longitude},${latitude}`

/** Sets the parts of a Chinese address apart, so that it wraps where one would pause. */
const spaced = (address: string) => address.replace(/[省市县区]/g, '$& ')

function fullAddress({ nation, province, city, county, recommend }: GeocodedPlace) {
  return (nation && nation !== '中国' ? nation : '') + [province, city, county].filter(Boolean).map(part => `${part} `).join('') + (recommend ?? '')
}

function cannotLocate() {
  toastService.error({ message: '定位失败，请检查网络连接' })
}

/** Runs `then` once the app may locate; otherwise the user has been told what is in the way. */
export async function checkLocationSetting(then: () => void) {
  if (!globalData.environment && !isLocationOn())
    return showError('定位失败，请打开系统设置中的定位功能')
  if (!(await askPermission(Enums.ANDROID_PERMISSIONS.LOCATION)).startsWith('refused'))
    return then()
  dialog.confirm({ content: '需要定位权限', confirmText: '设置', confirmColor: '#00A578' }).then(openSettings, () => {})
}

export const checkWxSetting = () => checkLocationSetting(() => console.log('已授权'))

export function usesBackendGeocoder() {
  return siteInfo.useQQMap === Enums.BOOL.NO.v
    && !siteInfo.brandEnterpriseId && !siteInfo.agentId && siteInfo.versionType === 'saas'
}

/** The address of a position as text; "" when there is none to be had, so that nobody waits for ever. */
export function reverseGeocoder(location: Position, then?: (address: string) => void) {
  if (!usesBackendGeocoder()) {
    if (!mapClient)
      return then?.('')
    mapClient.reverse(location).then(
      ({ address, formatted_addresses }) => then?.(`${spaced(address)} ${formatted_addresses?.recommend ?? ''}`),
      (reason) => {
        console.log('未能获取地址', reason)
        then?.('')
      },
    )
    return
  }
  let address = ''
  _post_form<GeocodedPlace>('/enterprise/location2address_by_miniapp', { location: pointText(location) }, ({ data }) => {
    address = fullAddress(data ?? {})
    if (then && !address) {
      const text = '天地图获取位置失败！错误代码：02'
      showFormError(text)
      _post_form('/log/append_mini_log', { breadcrumb: `${text}，${JSON.stringify(data)}` })
    }
  }, undefined, () => then?.(address))
}

/** Position and address together; null when either is missing. With `upload` the backend also learns where the user is. */
export async function getLocationAllInfo(upload: boolean, then: (info: LocationAllInfo | null) => void) {
  const position = await locate('wgs84').catch(() => null)
  if (!position)
    return then(null)
  const accurate_location = pointText(position)
  let isKnown = false
  _post_form<GeocodedPlace>('/enterprise/location2address_by_miniapp', { location: accurate_location }, (answer) => {
    isKnown = true
    const data = answer.data ?? {}
    const info = { accurate_location, address_code: data.adcode, address: data.recommend }
    if (!upload)
      return then({ ...info, address_component: data, allAddress: fullAddress(data) })
    write('address', data.address)
    if (!position.latitude && !position.longitude)
      return cannotLocate()
    _post_form('/user/upload_location', { location: accurate_location, address: data.address }, () => then(info))
  }, undefined, () => isKnown || then(null))
}

export async function getLocation(then: (address: string) => void) {
  const position = await locate('gcj02').catch(() => null)
  if (!position)
    return cannotLocate()
  getH5LocationInfo(position.longitude, position.latitude, (address) => {
    write('address', address)
    _post_form('/user/upload_location', { location: pointText(position), address })
    then(address)
  })
}

export function getH5LocationInfo(longitude: number, latitude: number, then: (address: string) => void) {
  gaodeAddress({ longitude, latitude }, siteInfo.gdMapKey ?? '').then(
    address => then(`${spaced(address)} `),
    reason => console.log('未能获取地址', reason),
  )
}

const backgroundReminder = poller(300_000, async () => {
  if (await mayLocateInBackground())
    return
  dialog({
    title: '提示',
    content: '继续使用小程序需要开启定位授权，点击【位置信息】 > 【使用小程序时和离开后允许】即可。',
    confirmText: '前往开启',
    confirmColor: '#525253',
  }).then(openSettings).then(getLocationBack, () => {})
})

/** Reminds supervisors of new work orders to let the app locate in the background. */
export function getLocationBack() {
  _post_form<{ new_work_order?: { supervision_user_ids?: string } }>('/enterprise_config/batch_get_by_module', { module_name_array: ['new_work_order'] }, ({ data }) => {
    const supervisors = String(data?.new_work_order?.supervision_user_ids ?? '').split(',')
    const id = read('user')?.id
    if (id && supervisors.includes(String(id)))
      backgroundReminder.start()
  })
}

export const stopLocationReminder = backgroundReminder.stop
