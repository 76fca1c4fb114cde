import { placeOfPosition } from '@/api/app'
import { appendMiniLog, location2addressByMiniapp } from '@/api/common'
import { Enums } from '@/enums'
import { getAmapAddress } from '@/host/mapService'
import type { Position } from '@/host/position'
import { isSharedSite, siteInfo } from '@/siteInfo'
import { showFormError } from '@/state/messages'
import type { GeocodedPlace, RegionLocation } from '@/types/place'
import { loadBranding, mapClient } from './branding'

/** Which place a point is, and which point an address: by the map service or the backend, as the site is set up. */

export interface NamedPoint extends Position { name?: string }

export const pointText = ({ longitude, latitude }: Position) => `${longitude},${latitude}`

export const locationFailed = () => showFormError('获取位置失败，请稍后重试')

/** Without a key there is no map service to ask. */
async function mapService() {
  if (!mapClient)
    await loadBranding()
  if (!mapClient)
    throw new Error('no map key')
  return mapClient
}

function usesBackendGeocoder() {
  return siteInfo.useQQMap === Enums.BOOL.NO.v && isSharedSite()
}

async function findPlace(point: Position): Promise<GeocodedPlace> {
  if (usesBackendGeocoder())
    return (await location2addressByMiniapp({ location: pointText(point) })).data ?? {}
  try {
    const { ad_info, address_component, formatted_addresses } = await (await mapService()).reverse(point)
    return { ...address_component, adcode: ad_info?.adcode, recommend: formatted_addresses?.recommend }
  }
  catch (reason) {
    locationFailed()
    throw reason
  }
}

/** Null when it cannot be told, of which the user knows by then. */
export async function reverseGeocoder(point: NamedPoint): Promise<RegionLocation | null> {
  try {
    const { adcode, recommend = '' } = await findPlace(point)
    return { code: Number(adcode) || 0, recommend: point.name || recommend }
  }
  catch (reason) {
    console.log('Failed to look up the region', reason)
    return null
  }
}

/** The point of an address; null when it is not found. */
export async function geocoder(address: string): Promise<Required<NamedPoint> | null> {
  try {
    const { location } = await (await mapService()).forward(address)
    return location ? { longitude: location.lng, latitude: location.lat, name: address } : null
  }
  catch (reason) {
    console.log('Failed to look up the coordinates', reason)
    return null
  }
}

/** Sets the parts of a Chinese address apart, so that it wraps where one would pause. */
const spaced = (address: string) => address.replace(/[省市县区]/g, '$& ')

export function fullAddress({ nation, province, city, county, recommend }: GeocodedPlace) {
  return (nation && nation !== '中国' ? nation : '') + [province, city, county].filter(Boolean).map(part => `${part} `).join('') + (recommend ?? '')
}

/** The address of a point as text; "" when there is none to be had. */
export const addressOf = (point: Position) => usesBackendGeocoder() ? backendAddress(point) : mapAddress(point)

async function mapAddress(point: Position) {
  try {
    const { address, formatted_addresses } = await (await mapService()).reverse(point)
    return `${spaced(address)} ${formatted_addresses?.recommend ?? ''}`
  }
  catch (reason) {
    console.log('Failed to look up the address', reason)
    return ''
  }
}

async function backendAddress(point: Position) {
  const answer = await placeOfPosition({ location: pointText(point) })
  const address = fullAddress(answer?.data ?? {})
  if (answer && !address) {
    const text = '天地图获取位置失败！错误代码：02'
    showFormError(text)
    appendMiniLog({ breadcrumb: `${text}，${JSON.stringify(answer.data)}` }).catch(() => {})
  }
  return address
}

/** The address of a point by the AMap web service, for the user's track. */
export const getH5LocationInfo = async (point: Position) => `${spaced(await getAmapAddress(point))} `
