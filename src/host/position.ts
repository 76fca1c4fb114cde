import { toGcj02, toWgs84 } from '@/utils/mapPoints'
import { platform } from './system'

export interface Position {
  latitude: number
  longitude: number
}

/** Returns the device's position. Rejects if it is unavailable or the user denies access. */
export function getPosition(type: 'wgs84' | 'gcj02') {
  return new Promise<Position>((resolve, reject) => {
    // #ifdef H5
    if (!navigator.geolocation)
      return reject(new Error('Geolocation is not available'))
    const locate = (options: PositionOptions, fail: PositionErrorCallback) => navigator.geolocation.getCurrentPosition(
      ({ coords: { latitude, longitude } }) => resolve(type === 'gcj02' ? toGcj02({ latitude, longitude }) : { latitude, longitude }),
      fail,
      options,
    )
    // By default, phones only use Wi-Fi and cell towers, which can be a kilometer off. But indoors, there may be no GPS
    // signal.
    locate({ enableHighAccuracy: true, timeout: 2500 }, reason =>
      reason.code === reason.PERMISSION_DENIED ? reject(reason) : locate({ timeout: 10000, maximumAge: 60000 }, reject))
    // #endif
    // #ifdef APP-PLUS
    // The phone app uses AMap, because many Android phones in China can't determine their position on their own. AMap
    // only supports GCJ-02.
    uni.getLocation({
      type: 'gcj02',
      // Otherwise Android phones only use Wi-Fi and cell towers, not satellites. On iPhones, it would take too long.
      isHighAccuracy: plus.os.name === 'Android',
      success: ({ latitude, longitude }) => resolve(type === 'gcj02' ? { latitude, longitude } : toWgs84({ latitude, longitude })),
      fail: reject,
    })
    // #endif
    // #ifdef MP-WEIXIN
    uni.getLocation({ type, isHighAccuracy: true, highAccuracyExpireTime: 4000, success: resolve, fail: reject })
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

// #ifdef MP-WEIXIN
/** Whether the user has granted a permission. Undefined if they haven't been asked for it. */
function readPermission(scope: string) {
  return new Promise<boolean | undefined>(resolve => uni.getSetting({
    success: ({ authSetting }) => resolve((authSetting as unknown as Record<string, boolean | undefined>)[scope]),
    fail: () => resolve(undefined),
  }))
}
// #endif

/**
 * Returns true if the user has granted access to the position, and false if they have denied it and can change that with
 * `openSettings`. Otherwise returns undefined.
 */
export async function getPositionPermission(): Promise<boolean | undefined> {
  // #ifdef MP-WEIXIN
  return readPermission('scope.userLocation')
  // #endif
  // #ifdef APP-PLUS
  return { authorized: true, denied: false }[uni.getAppAuthorizeSetting().locationAuthorized as string]
  // #endif
  // #ifdef H5
  const permission = await navigator.permissions?.query({ name: 'geolocation' }).catch(() => undefined)
  return permission?.state === 'granted' || undefined
  // #endif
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

export async function canLocateInBackground() {
  // #ifdef MP-WEIXIN
  return Boolean(await readPermission('scope.userLocationBackground'))
  // #endif
  // #ifndef MP-WEIXIN
  return true
  // #endif
}
