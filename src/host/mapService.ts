import { siteInfo } from '@/siteInfo'
import type { FoundPlace } from '@/types/place'
import type { Position } from './position'
import { send } from './http'
// #ifdef H5
import { scriptAnswer } from './scriptAnswer'
// #endif

/** What the Tencent Location Service answers about a place. */
export interface Place {
  address: string
  formatted_addresses?: { recommend?: string }
  address_component?: { province: string, city: string, district: string }
  ad_info?: { adcode: string }
  location?: { lat: number, lng: number }
}

interface MapAnswer {
  status: number
  message: string
  result?: Place
}

const service = 'https://apis.map.qq.com/ws/geocoder/v1/'

async function answerTo(query: Record<string, string>) {
  // #ifdef H5
  return scriptAnswer(service, query)
  // #endif
  // #ifndef H5
  return (await send({ url: service, method: 'GET', data: query })).body
  // #endif
}

/** A client for one key. The key "1" means that there is none. */
export function createMapClient(key: string) {
  if (!key || key === '1')
    return
  const ask = async (query: Record<string, string>) => {
    const { status, message, result } = await answerTo({ ...query, key }) as MapAnswer
    if (status !== 0 || !result)
      throw new Error(message)
    return result
  }
  return {
    reverse: ({ latitude, longitude }: Position) => ask({ location: `${latitude},${longitude}` }),
    forward: (address: string) => ask({ address }),
  }
}

export type MapClient = ReturnType<typeof createMapClient>

/** Asks the AMap web service. */
async function askGaode<T>(path: string, query: Record<string, string | number>) {
  const { body } = await send({ url: `${siteInfo.gdMapHost}/v3/${path}`, method: 'GET', data: { ...query, key: siteInfo.gdMapKey } })
  return body as T
}

const pointOf = ({ latitude, longitude }: Position) => `${longitude},${latitude}`

/** The address of a position. */
export async function gaodeAddress(position: Position) {
  const { regeocode } = await askGaode<{ regeocode: { formatted_address: string } }>('geocode/regeo', { location: pointOf(position), output: 'JSON' })
  return regeocode.formatted_address
}

/** Returns up to ten places that have coordinates, or undefined if the service returns no list. */
async function findPlaces(path: string, query: Record<string, string>) {
  const { pois } = await askGaode<{ pois?: FoundPlace[] }>(path, { ...query, offset: 10, page: 1, extensions: 'all' })
  return pois?.filter(({ location }) => location?.length)
}

export const placesAround = (position: Position) => findPlaces('place/around', { location: pointOf(position) })
export const placesNamed = (keywords: string) => findPlaces('place/text', { keywords })
