import { location2addressByMiniapp } from '@/api/common'
import { locate } from '@/host/position'
import type { Position } from '@/host/position'
import { toastService } from '@/state/toast'
import type { GeocodedPlace } from '@/types/place'
import { mapClient } from './branding'
import { checkWxSetting, usesBackendGeocoder } from './position'

export interface RegionLocation {
  /** Codes of province, city and district, from coarse to fine. */
  region: number[]
  regionStr: string[]
  /** The place's own name. */
  recommend: string
  /** longitude, "," and latitude */
  coordinate: string
}

export interface NamedPoint extends Position { name?: string }

const notFound = () => toastService.error({ message: '获取位置失败，请稍后重试' })

export function toRegionLocation({ longitude, latitude, name }: NamedPoint, place: GeocodedPlace & { district?: string }): RegionLocation {
  const { adcode = '', province = '', recommend = '' } = place
  const city = place.city || province
  const district = place.county || place.district || ''
  const levels = [
    { code: `${adcode.slice(0, 2)}0000`, name: province },
    // A municipality is its own city, and some cities have no districts.
    ...(province === city || city === district ? [] : [{ code: `${adcode.slice(0, 4)}00`, name: city }]),
    { code: adcode, name: district },
  ].filter(({ code }) => Number(code))
  return {
    region: levels.map(({ code }) => Number(code)),
    regionStr: levels.map(({ name }) => name),
    recommend: name || recommend,
    coordinate: `${longitude},${latitude}`,
  }
}

async function ask(point: Position): Promise<GeocodedPlace> {
  if (usesBackendGeocoder())
    return (await location2addressByMiniapp({ location: `${point.longitude},${point.latitude}` })).data ?? {}
  try {
    const { ad_info, address_component, formatted_addresses } = await mapClient!.reverse(point)
    return { ...address_component, adcode: ad_info?.adcode, recommend: formatted_addresses?.recommend }
  }
  catch (reason) {
    notFound()
    throw reason
  }
}

/** The administrative region of a point; null when it cannot be told, of which the user knows by then. */
export function reverseGeocoder(point: NamedPoint, then: (place: RegionLocation | null) => void) {
  ask(point).then(place => toRegionLocation(point, place)).catch((reason) => {
    console.log('未能获取地区', reason)
    return null
  }).then(then)
}

/** The point of an address; null when it is not found. */
export function geocoder(address: string, then: (point: Required<NamedPoint> | null) => void) {
  const asked = mapClient ? mapClient.forward(address) : Promise.reject(new Error('no map key'))
  asked.then(({ location }) => location ? { longitude: location.lng, latitude: location.lat, name: address } : null).catch((reason) => {
    console.log('未能获取坐标', reason)
    return null
  }).then(then)
}

/** The region in which the phone is. */
export async function getLocation(then: (place: RegionLocation | null) => void) {
  toastService.loading({ message: '定位中...', delay: 0 })
  const position = await locate('gcj02').catch(() => null)
  toastService.clear()
  if (position)
    return reverseGeocoder(position, then)
  notFound()
  checkWxSetting()
}
