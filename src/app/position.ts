import { colors } from '@/theme'
import { loadAddressOfPosition, loadSettingsByModule, uploadLocation } from '@/api/app'
import { Enums } from '@/enums'
import { canLocateInBackground, getPosition, getPositionPermission, isLocationOn, openSettings, requestPermission } from '@/host/position'
import type { Position } from '@/host/position'
import { dialog } from '@/state/dialog'
import { showError, showFormError } from '@/state/messages'
import { globalData, isCurrentToken } from '@/state/session'
import type { GeocodedPlace } from '@/types/place'
import { read, write } from '@/host/storage'
import { toGcj02 } from '@/utils/mapPoints'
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

/** Shows which permission is missing, with a button that opens the settings. */
export function offerSettings(content: string) {
  // A tap outside doesn't close the dialog, because it may open during a long press, and lifting the finger is a tap.
  dialog.confirm({ content, confirmText: '设置', confirmColor: colors.main, closeOnClickOverlay: false, onConfirm: openSettings })
    .catch(() => {})
}

/** Whether the user has denied a request for the position. Android also reports that before the first request. */
const deniedKey = 'isPositionDenied'
/** Whether the user is being asked, so that `reportPosition` doesn't ask at the same time. */
let isAsking = false

/**
 * Whether the app can determine the position. Otherwise shows the user what to change. When the app starts, it doesn't
 * ask users again who have denied the permission. Android stores reject apps that do.
 */
export async function checkLocationSetting(isStarting = false) {
  const currentPermission = await getPositionPermission()
  if (isStarting && currentPermission === false && read(deniedKey))
    return false
  if (!globalData.environment && !isLocationOn()) {
    showError('定位失败，请打开系统设置中的定位功能')
    return false
  }
  isAsking = true
  // Android only grants the precise position if the approximate one is requested as well. Users can choose between
  // them.
  const { LOCATION, COARSE_LOCATION } = Enums.ANDROID_PERMISSIONS
  const permission = isStarting && currentPermission ? 'granted' : await requestPermission(LOCATION, COARSE_LOCATION)
  const isAllowed = permission === 'not applicable' ? isStarting || currentPermission !== false : permission === 'granted'
  isAsking = false
  write(deniedKey, !isAllowed)
  if (isAllowed)
    return true
  offerSettings('需要定位权限')
  return false
}

export async function checkWxSetting() {
  if (await checkLocationSetting(true))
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
  const place = (await loadAddressOfPosition({ location: accurate_location }))?.data ?? {}
  // Also empty if the backend's map service has rejected the request, for example because its quota is used up.
  if (!getFullAddress(place))
    return null
  const info = { accurate_location, address_code: place.adcode, address: place.recommend }
  if (!upload)
    return { ...info, address_component: place, allAddress: getFullAddress(place) }
  write('address', place.address)
  if (!position.latitude && !position.longitude) {
    showNoPosition()
    return null
  }
  await uploadLocation({ location: formatPosition(toGcj02(position)), address: place.address })
  return info
}

/** Adds a position to the track of the user with this token, unless they sign out first. Returns its address. */
async function addToTrack(position: Position, token = globalData.token) {
  const address = await getH5LocationInfo(position).catch(reason => console.log('Failed to look up the address', reason)) ?? ''
  if (isCurrentToken(token)) {
    write('address', address)
    uploadLocation({ location: formatPosition(position), address })
  }
  return address
}

/** Adds the current position to the user's track and returns its address. Shows an error if there is no position. */
export async function getLocation() {
  const position = await getPosition('gcj02').catch(() => null)
  return position ? addToTrack(position) : showNoPosition()
}

/** Whether the enterprise tracks the field trips of the current user. */
async function isTracked() {
  const response = await loadSettingsByModule({ module_name_array: ['new_work_order'] })
  const trackedIds = String(response?.data?.new_work_order?.supervision_user_ids ?? '').split(',')
  return trackedIds.includes(String(read('user')?.id))
}

let lastReport = { userId: undefined as unknown, time: 0, isDenied: false }

/**
 * Sends the user's position to the backend, at most every five minutes. The first report is for the staff map and the
 * distances to customers, the others only for tracked users. Never asks other users for the permission. Shows no errors,
 * because the user isn't waiting for it.
 */
export async function reportPosition() {
  const { token } = globalData
  const userId = read('user')?.id
  const isFirstReport = userId !== lastReport.userId
  if (!isFirstReport && Math.abs(Date.now() - lastReport.time) < 290_000)
    return
  // After a denial, browsers would ask the user again. Skip the report until the user has allowed access.
  if (!isFirstReport && lastReport.isDenied && !await getPositionPermission())
    return
  const report = { userId, time: Date.now(), isDenied: false }
  lastReport = report
  const permission = await getPositionPermission()
  if (permission === false && (!isFirstReport || isAsking || read(deniedKey)))
    return
  if (!(isFirstReport && permission) && !await isTracked())
    return
  try {
    addToTrack(await getPositionWithTimeout('gcj02'), token)
  }
  catch (reason) {
    console.log('Failed to determine the position', reason)
    report.isDenied = (reason as { code?: number }).code === 1
  }
  write(deniedKey, await getPositionPermission() === false)
}

const backgroundReminder = createPoller(300_000, async () => {
  if (await canLocateInBackground())
    return
  dialog({
    title: '提示',
    content: '继续使用小程序需要开启定位授权，点击【位置信息】 > 【使用小程序时和离开后允许】即可。',
    confirmText: '前往开启',
    confirmColor: '#525253',
    onConfirm: () => openSettings().then(getLocationBack),
  }).catch(() => {})
})

/** Asks tracked users every five minutes to allow access to their position in the background, until they do. */
export async function getLocationBack() {
  if (await isTracked())
    backgroundReminder.start()
}

export const stopLocationReminder = backgroundReminder.stop
