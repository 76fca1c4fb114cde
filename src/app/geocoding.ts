import { loadAddressOfPosition } from '@/api/app'
import { appendMiniLog, location2addressByMiniapp } from '@/api/common'
import { Enums } from '@/enums'
import { getAmapAddress } from '@/host/mapService'
import type { Position } from '@/host/position'
import { isVendorSite, siteInfo } from '@/siteInfo'
import { showFormError } from '@/state/messages'
import type { GeocodedPlace, RegionLocation } from '@/types/place'
import { loadBranding, mapClient } from './branding'

/**
 * Converts positions to addresses and addresses to positions with the Tencent Location Service. On the vendor's own
 * site, the backend converts positions to addresses instead, if `useQQMap` is 2.
 */

export interface NamedPoint extends Position { name?: string }

export const formatPosition = ({ longitude, latitude }: Position) => `${longitude},${latitude}`

export const showPositionError = () => showFormError('获取位置失败，请稍后重试')

/** Rejects if there is no API key for the map service. */
async function getMapClient() {
  if (!mapClient)
    await loadBranding()
  if (!mapClient)
    throw new Error('no map key')
  return mapClient
}

function usesBackendGeocoder() {
  return siteInfo.useQQMap === Enums.BOOL.NO.v && isVendorSite()
}

async function loadPlace(point: Position): Promise<GeocodedPlace> {
  if (usesBackendGeocoder())
    return (await location2addressByMiniapp({ location: formatPosition(point) })).data ?? {}
  try {
    const { ad_info, address_component, formatted_addresses } = await (await getMapClient()).reverse(point)
    return { ...address_component, adcode: ad_info?.adcode, recommend: formatted_addresses?.recommend }
  }
  catch (reason) {
    showPositionError()
    throw reason
  }
}

/**
 * Returns the district code and the name of a position. If the request fails or the position has no district, shows an
 * error to the user and returns null.
 */
export async function reverseGeocoder(point: NamedPoint): Promise<RegionLocation | null> {
  try {
    const { adcode, recommend = '' } = await loadPlace(point)
    if (Number(adcode))
      return { code: Number(adcode), recommend: point.name || recommend }
    // For example because the quota of the map service is used up.
    showPositionError()
  }
  catch (reason) {
    console.log('Failed to look up the region', reason)
  }
  return null
}

/** Returns the position of an address, or null if it isn't found. */
export async function geocoder(address: string): Promise<Required<NamedPoint> | null> {
  try {
    const { location } = await (await getMapClient()).forward(address)
    return location ? { longitude: location.lng, latitude: location.lat, name: address } : null
  }
  catch (reason) {
    console.log('Failed to look up the coordinates', reason)
    return null
  }
}

/** Adds spaces after provinces, cities and districts, so that long addresses wrap there. */
const addSpaces = (address: string) => address.replace(/[省市县区]/g, '$& ')

export function getFullAddress({ nation, province, city, county, recommend }: GeocodedPlace) {
  return (nation && nation !== '中国' ? nation : '')
    + [province, city, county].filter(Boolean).map(part => `${part} `).join('')
    + (recommend ?? '')
}

/** Returns the address of a position, or "" if it isn't found. */
export const loadAddress = (point: Position) => usesBackendGeocoder() ? loadBackendAddress(point) : loadMapAddress(point)

async function loadMapAddress(point: Position) {
  try {
    const { address, formatted_addresses } = await (await getMapClient()).reverse(point)
    return `${addSpaces(address)} ${formatted_addresses?.recommend ?? ''}`
  }
  catch (reason) {
    console.log('Failed to look up the address', reason)
    return ''
  }
}

async function loadBackendAddress(point: Position) {
  const response = await loadAddressOfPosition({ location: formatPosition(point) })
  const address = getFullAddress(response?.data ?? {})
  if (response && !address) {
    const text = '天地图获取位置失败！错误代码：02'
    showFormError(text)
    appendMiniLog({ breadcrumb: `${text}，${JSON.stringify(response.data)}` }).catch(() => {})
  }
  return address
}

/** Returns an address from the AMap web service, for the user's track. */
export const getH5LocationInfo = async (point: Position) => `${addSpaces(await getAmapAddress(point))} `
