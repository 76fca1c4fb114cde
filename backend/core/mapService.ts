import { svg, text } from '../images/svg'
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

function findNearby(location: string) {
  return demoPlaces.toSorted((a, b) => getKilometers(location, a.location)! - getKilometers(location, b.location)!)
}

function findByKeywords(words: string[]) {
  return words.length ? demoPlaces.filter(place => words.every(word => Object.values(place).join().includes(word))) : []
}

/** Simulates the web API of the map service, with which the app searches for places and addresses. */
export function respondAsMapService(path: string, { location = '', keywords = '', offset: pageSize = 20, page: pageNo = 1 }: Params) {
  if (path === '/v3/geocode/regeo')
    return { status: '1', regeocode: { formatted_address: findNearestPlace(location).address.replaceAll(' ', '') } }
  const { data, count } = paginate(
    path.endsWith('around') ? findNearby(location) : findByKeywords(keywords.split(/\s+/).filter(Boolean)),
    { pageNo, pageSize },
  )
  return { status: '1', count: String(count), pois: data }
}

/** Returns the position of a point on the world map, in pixels at this zoom level. */
function toPixels(location: string, zoom: number) {
  const [longitude, latitude] = location.split(',').map(Number)
  const worldSize = 256 * 2 ** zoom
  return {
    x: (longitude + 180) / 360 * worldSize,
    y: (0.5 - Math.atanh(Math.sin(latitude * Math.PI / 180)) / (2 * Math.PI)) * worldSize,
  }
}

/** Renders a map image with the names of the demo places or, at low zoom levels, of their cities. Its streets aren't real. */
export function renderMap({ location = '', zoom, size = '' }: Params) {
  const [width, height] = size.split('*').map(Number)
  const center = toPixels(location, Number(zoom))
  const [left, top] = [center.x - width / 2, center.y - height / 2]
  const renderStreets = (distance: number, color: string, streetWidth: number) => {
    const getStreets = (start: number, length: number) =>
      Array.from({ length: Math.ceil(length / distance) + 1 }, (_, index) => index * distance - start % distance)
    const path = getStreets(left, width).map(x => `M${x} 0V${height}`).concat(getStreets(top, height).map(y => `M0 ${y}H${width}`))
    return `<path d="${path.join('')}" stroke="${color}" stroke-width="${streetWidth}"/>`
  }
  const showsPlaces = Number(zoom) >= 13
  const labels = demoPlaces.filter((_, index) => showsPlaces || index % placeNames.length === 0).map(({ name, cityname, location }) => {
    const { x, y } = toPixels(location, Number(zoom))
    return `<circle cx="${x - left}" cy="${y - top}" r="3" fill="#b9b29f"/>${text(showsPlaces ? name : cityname, x - left + 7, y - top + 4, 11, '#8a8577')}`
  })
  return svg(
    width,
    height,
    `<rect width="${width}" height="${height}" fill="#f4f1ea"/>`,
    renderStreets(80, '#ebe7de', 1),
    renderStreets(320, '#fff', 6),
    ...labels,
  )
}
