import { kilometresBetween, placeNear, places, regionPath } from '../records/regions'
import type { Params } from './files'
import { page } from './query'

/** Names of the places around each known address. The last one has no street address. */
const kinds = ['地铁站', '软件园', '国际商务中心', '人民医院', '物流中心', '工业园 3 号门', '会展中心', '大酒店', '汽车客运站', '科技大厦 A 座', '体育馆', '湿地公园']

const found = places.flatMap(([lng, lat, code, street], town) => {
  const [province, city, district] = regionPath(code)
  return kinds.map((kind, at) => ({
    id: `P${town * kinds.length + at}`,
    name: `${city.name.replace('市', '')}${kind}`,
    // The real service also sends an empty list if it has no address.
    address: at === kinds.length - 1 ? [] : at ? `${street.replace(/ .*/, '')} ${at * 16 + 3} 号` : street,
    location: `${(lng + (at % 4) / 300).toFixed(6)},${(lat + (at % 5) / 400).toFixed(6)}`,
    adcode: String(code),
    pname: province.name,
    cityname: city.name,
    adname: district.name,
  }))
})

const near = (location: string) => found.toSorted((a, b) => kilometresBetween(location, a.location)! - kilometresBetween(location, b.location)!)
const named = (words: string[]) => words.length ? found.filter(place => words.every(word => Object.values(place).join().includes(word))) : []

/** Simulates the web API of the map service, with which the app searches for places and addresses. */
export function answerMap(path: string, { location = '', keywords = '', offset: pageSize = 20, page: pageNo = 1 }: Params) {
  if (path === '/v3/geocode/regeo')
    return { status: '1', regeocode: { formatted_address: placeNear(location).address.replaceAll(' ', '') } }
  const { data, count } = page(path.endsWith('around') ? near(location) : named(keywords.split(/\s+/).filter(Boolean)), { pageNo, pageSize })
  return { status: '1', count: String(count), pois: data }
}
