import { siteInfo } from '@/siteInfo'
import type { PlaceResult } from '@/types/place'
import type { Position } from './position'
import { send } from './http'
// #ifdef H5
import { requestJsonp } from './jsonp'
// #endif

/** A result of the Tencent Location Service. */
export interface Place {
  address: string
  formatted_addresses?: { recommend?: string }
  address_component?: { province: string, city: string, district: string }
  ad_info?: { adcode: string }
  location?: { lat: number, lng: number }
}

interface MapResponse {
  status: number
  message: string
  result?: Place
}

const geocoderUrl = 'https://apis.map.qq.com/ws/geocoder/v1/'

async function sendRequest(query: Record<string, string>) {
  // #ifdef H5
  return requestJsonp(geocoderUrl, query)
  // #endif
  // #ifndef H5
  return (await send({ url: geocoderUrl, method: 'GET', data: query })).body
  // #endif
}

/**
 * Creates a client for the Tencent Location Service. Returns undefined if the key is empty or "1", which stands for no
 * key.
 */
export function createMapClient(key: string) {
  if (!key || key === '1')
    return
  const request = async (query: Record<string, string>) => {
    const { status, message, result } = await sendRequest({ ...query, key }) as MapResponse
    if (status !== 0 || !result)
      throw new Error(message)
    return result
  }
  return {
    /** Converts a position to an address. */
    reverse: ({ latitude, longitude }: Position) => request({ location: `${latitude},${longitude}` }),
    /** Converts an address to a position. */
    forward: (address: string) => request({ address }),
  }
}

export type MapClient = ReturnType<typeof createMapClient>

/** Sends a request to the AMap web service. */
async function requestAmap<T>(path: string, query: Record<string, string | number>) {
  const { body } = await send({ url: `${siteInfo.gdMapHost}/v3/${path}`, method: 'GET', data: { ...query, key: siteInfo.gdMapKey } })
  return body as T
}

/** The service accepts at most six decimals. */
export function formatAmapPosition({ latitude, longitude }: Position) {
  return [longitude, latitude].map(degrees => Number(degrees.toFixed(6))).join()
}

/** Returns the address of a position. */
export async function getAmapAddress(position: Position) {
  const { regeocode } = await requestAmap<{ regeocode: { formatted_address: string } }>('geocode/regeo', {
    location: formatAmapPosition(position),
    output: 'JSON',
  })
  return regeocode.formatted_address
}

/** Returns up to ten places that have coordinates, or undefined if the service returns no list. */
async function findPlaces(path: string, query: Record<string, string>) {
  const { pois } = await requestAmap<{ pois?: PlaceResult[] }>(path, { ...query, offset: 10, page: 1, extensions: 'all' })
  return pois?.filter(({ location }) => location?.length)
}

/** Businesses and institutions of all kinds. By default, the service only returns restaurants, services and buildings. */
const placeTypes = '010000|020000|030000|040000|050000|060000|070000|080000|090000|100000|110000|120000|130000|140000|150000|160000|170000'

export function findPlacesAround(position: Position) {
  return findPlaces('place/around', { location: formatAmapPosition(position), types: placeTypes })
}
/** Finds places by name, first those in `city` (a region code). Without it, words such as "医院" have no results. */
export const findPlacesByName = (keywords: string, city = '') => findPlaces('place/text', { keywords, city })
