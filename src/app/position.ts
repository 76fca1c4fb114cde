import { colors } from '@/theme'
import { loadAddressOfPosition, loadSettingsByModule, uploadLocation } from '@/api/app'
import { Enums } from '@/enums'
import { canLocateInBackground, getPosition, isLocationOn, openSettings, requestPermission } from '@/host/position'
import { dialog } from '@/state/dialog'
import { showError, showFormError } from '@/state/messages'
import { globalData } from '@/state/session'
import type { GeocodedPlace } from '@/types/place'
import { read, write } from '@/host/storage'
import { withTimeout } from '@/utils/timing'
import { formatPosition, getFullAddress, getH5LocationInfo } from './geocoding'
import { createPoller } from './poller'

/** Determines the phone's position, requests the permission for it, and sends it to the backend. */

export interface LocationAllInfo {
  /** "longitude,latitude" */
  accurate_location: string
  address_code?: string
  address?: string
  address_component?: GeocodedPlace
  allAddress?: string
}

function showNoPosition() {
  showFormError('定位失败，请检查网络连接')
}

/**
 * Like `getPosition`, but rejects after 30 seconds, because there may be no GPS signal inside a building. For actions
 * that the user has to wait for.
 */
export const getPositionWithTimeout = (type: Parameters<typeof getPosition>[0]) => withTimeout(30_000, getPosition(type))

/** Whether the app can determine the position. Otherwise shows the user what to change. */
export async function checkLocationSetting() {
  if (!globalData.environment && !isLocationOn()) {
    showError('定位失败，请打开系统设置中的定位功能')
    return false
  }
  // Android only grants the precise position if the approximate one is requested as well. Users can choose between
  // them.
  const { LOCATION, COARSE_LOCATION } = Enums.ANDROID_PERMISSIONS
  if (!(await requestPermission(LOCATION, COARSE_LOCATION)).startsWith('denied'))
    return true
  dialog.confirm({ content: '需要定位权限', confirmText: '设置', confirmColor: colors.main }).then(openSettings, () => {})
  return false
}

export async function checkWxSetting() {
  if (await checkLocationSetting())
    console.log('已授权')
}

/**
 * Returns the position and its address, or null if one of them can't be loaded. With `upload`, also sends them to the
 * backend, but ignores errors. Without `upload`, the result also has the parts of the address.
 */
export async function getLocationAllInfo(upload: boolean): Promise<LocationAllInfo | null> {
  const position = await getPositionWithTimeout('wgs84').catch(() => null)
  if (!position)
    return null
  const accurate_location = formatPosition(position)
  const response = await loadAddressOfPosition({ location: accurate_location })
  if (!response)
    return null
  const place = response.data ?? {}
  const info = { accurate_location, address_code: place.adcode, address: place.recommend }
  if (!upload)
    return { ...info, address_component: place, allAddress: getFullAddress(place) }
  write('address', place.address)
  if (!position.latitude && !position.longitude) {
    showNoPosition()
    return null
  }
  await uploadLocation({ location: accurate_location, address: place.address })
  return info
}

/** Adds the current position to the user's track and returns its address. Shows an error if there is no position. */
export async function getLocation() {
  const position = await getPosition('gcj02').catch(() => null)
  if (!position)
    return showNoPosition()
  const address = await getH5LocationInfo(position)
  write('address', address)
  uploadLocation({ location: formatPosition(position), address })
  return address
}

const backgroundReminder = createPoller(300_000, async () => {
  if (await canLocateInBackground())
    return
  dialog({
    title: '提示',
    content: '继续使用小程序需要开启定位授权，点击【位置信息】 > 【使用小程序时和离开后允许】即可。',
    confirmText: '前往开启',
    confirmColor: '#525253',
  }).then(openSettings).then(getLocationBack, () => {})
})

/** Asks tracked users every five minutes to allow access to their position in the background, until they do. */
export async function getLocationBack() {
  const response = await loadSettingsByModule({ module_name_array: ['new_work_order'] })
  const trackedIds = String(response?.data?.new_work_order?.supervision_user_ids ?? '').split(',')
  const id = read('user')?.id
  if (id && trackedIds.includes(String(id)))
    backgroundReminder.start()
}

export const stopLocationReminder = backgroundReminder.stop
