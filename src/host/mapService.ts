import type { Position } from './position'
import { send } from './http'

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

/** A client for one key. The key "1" means that there is none. */
export function createMapClient(key: string) {
  if (!key || key === '1')
    return
  const ask = async (query: Record<string, string>) => {
    const { body } = await send({ url: service, method: 'GET', data: { ...query, key } })
    const { status, message, result } = body as MapAnswer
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

/** The AMap web service's address of a position. */
export async function gaodeAddress({ latitude, longitude }: Position, key: string) {
  const { body } = await send({
    url: 'https://restapi.amap.com/v3/geocode/regeo',
    method: 'GET',
    data: { key, location: `${longitude},${latitude}`, output: 'JSON' },
  })
  return (body as { regeocode: { formatted_address: string } }).regeocode.formatted_address
}
