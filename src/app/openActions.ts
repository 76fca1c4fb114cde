import { Enums } from '@/enums'
import { showOnMap } from '@/host/map'
import { dialNumber } from '@/host/phone'
import { requestPermission } from '@/host/position'
import { siteInfo } from '@/siteInfo'
import { showFormError } from '@/state/messages'
import { navigateTo } from '@/state/navigation'
import { parseJson } from '@/utils/json'

/** Value of a location field. It is stored as JSON text. */
export interface LocationValue {
  address?: string
  location?: { latitude: number | string, longitude: number | string }
}

export const parseLocation = (value: unknown) => parseJson<LocationValue>(value || '', {})

export function dial(number: unknown) {
  if (!number)
    return showFormError('电话号码有误')
  // The dialer also opens without the permission, so don't wait for it.
  requestPermission(Enums.ANDROID_PERMISSIONS.PHONE).then((permission) => {
    if (permission === 'denied permanently')
      showFormError('请去设置-应用开启拨打电话权限！')
  })
  dialNumber(String(number))
}

export function openParcelTracking(number: unknown) {
  if (number)
    uni.navigateTo({ url: `/packageSetting/ExpressTrace?order=${encodeURIComponent(String(number))}` })
}

export function openPlace(value: unknown) {
  const { address = '', location } = parseLocation(value)
  if (location)
    showOnMap({ latitude: Number(location.latitude), longitude: Number(location.longitude) }, address)
}

/** Opens an article of the documentation. */
export function openArticle(title: string) {
  const articleUrl = `${siteInfo.documentHost}/${encodeURIComponent(title)}.html`
  navigateTo({ url: `/packageSetting/Helper?url=${encodeURIComponent(articleUrl)}` })
}
