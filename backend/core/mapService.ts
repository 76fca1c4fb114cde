import { findNearestPlace, getKilometers, knownPlaces, regionPath } from '../records/regions'
import type { Params } from './params'
import { paginate } from './query'

/** Names of the places around each known address. The last place has no street address. */
const placeNames = ['地铁站', '软件园', '国际商务中心', '人民医院', '物流中心', '工业园 3 号门', '会展中心', '大酒店', '汽车客运站', '科技大厦 A 座', '体育馆', '湿地公园']

const demoPlaces = knownPlaces.flatMap(([lng, lat, code, street], townIndex) => {
  const [province, city, district] = regionPath(code)
  return placeNames.map((placeName, index) => ({
    id: `P${townIndex * placeNames.length + index}`,
    name: `${city.name.replace('市', '')}${placeName}`,
    // Like the real service, send an empty list if there is no address.
    address: index === placeNames.length - 1 ? [] : index ? `${street.replace(/ .*/, '')} ${index * 16 + 3} 号` : street,
    location: `${(lng + (index % 4) / 300).toFixed(6)},${(lat + (index % 5) / 400).toFixed(6)}`,
    adcode: String(code),
    pname: province.name,
    cityname: city.name,
    adname: district.name,
  }))
})

const findNearby = (location: string) => demoPlaces.toSorted((a, b) => getKilometers(location, a.location)! - getKilometers(location, b.location)!)
const findByKeywords = (words: string[]) => words.length ? demoPlaces.filter(place => words.every(word => Object.values(place).join().includes(word))) : []

/** Simulates the web API of the map service, with which the app searches for places and addresses. */
export function respondAsMapService(path: string, { location = '', keywords = '', offset: pageSize = 20, page: pageNo = 1 }: Params) {
  if (path === '/v3/geocode/regeo')
    return { status: '1', regeocode: { formatted_address: findNearestPlace(location).address.replaceAll(' ', '') } }
  const { data, count } = paginate(path.endsWith('around') ? findNearby(location) : findByKeywords(keywords.split(/\s+/).filter(Boolean)), { pageNo, pageSize })
  return { status: '1', count: String(count), pois: data }
}
