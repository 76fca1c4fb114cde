import { toGcj02 } from '@/utils/mapPoints'
import { platform } from './system'

export interface Position {
  latitude: number
  longitude: number
}

/** Returns the device's position. Rejects if it is unavailable or the user denies access. */
export function getPosition(type: 'wgs84' | 'gcj02') {
  return new Promise<Position>((resolve, reject) => {
    // #ifndef MP-WEIXIN
    const handlePosition = ({ latitude, longitude }: Position) => resolve(type === 'gcj02' ? toGcj02({ latitude, longitude }) : { latitude, longitude })
    // #endif
    // #ifdef H5
    if (!navigator.geolocation)
      return reject(new Error('Geolocation is not available'))
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => handlePosition(coords),
      reject,
      { timeout: 10000, maximumAge: 60000 },
    )
    // #endif
    // #ifdef APP-PLUS
    // Without a map SDK, the phone app only supports GPS coordinates.
    uni.getLocation({ type: 'wgs84', success: handlePosition, fail: reject })
    // #endif
    // #ifdef MP-WEIXIN
    uni.getLocation({ type, success: resolve, fail: reject })
    // #endif
  })
}

export const isLocationOn = () => platform === 'h5' || uni.getSystemSetting().locationEnabled !== false

export type Permission = 'granted' | 'denied' | 'denied permanently' | 'not applicable'

/** Requests Android permissions, one of which is enough. Other systems ask the user when the feature is first used. */
export function requestPermission(...names: string[]) {
  return new Promise<Permission>((resolve) => {
    // #ifdef APP-PLUS
    if (plus.os.name === 'Android') {
      plus.android.requestPermissions(names, ({ granted, deniedAlways }: { granted: string[], deniedAlways: string[] }) =>
        resolve(granted.length ? 'granted' : deniedAlways.length ? 'denied permanently' : 'denied'), () => resolve('denied'))
      return
    }
    // #endif
    resolve('not applicable')
  })
}

/** Opens the app's permission settings, except in the browser. In the mini program, resolves when the user returns. */
export function openSettings() {
  return new Promise<void>((resolve) => {
    // #ifdef MP-WEIXIN
    uni.openSetting({ complete: () => resolve() })
    // #endif
    // #ifdef APP-PLUS
    uni.openAppAuthorizeSetting({ complete: () => resolve() })
    // #endif
    // #ifdef H5
    resolve()
    // #endif
  })
}

export function canLocateInBackground() {
  return new Promise<boolean>((resolve) => {
    // #ifdef MP-WEIXIN
    uni.getSetting({
      success: ({ authSetting }) => resolve(Boolean((authSetting as unknown as Record<string, boolean>)['scope.userLocationBackground'])),
      fail: () => resolve(false),
    })
    // #endif
    // #ifndef MP-WEIXIN
    resolve(true)
    // #endif
  })
}
