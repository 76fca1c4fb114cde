import type { Region } from '../../src/types/common'

/** A selection of regions. Each line is a province, or a city with its districts. */
const regionText = `
110000 北京市
110100 北京市: 110101 东城区, 110102 西城区, 110105 朝阳区, 110106 丰台区, 110108 海淀区, 110112 通州区, 110114 昌平区, 110115 大兴区
310000 上海市
310100 上海市: 310101 黄浦区, 310104 徐汇区, 310107 普陀区, 310112 闵行区, 310113 宝山区, 310114 嘉定区, 310115 浦东新区, 310117 松江区, 310118 青浦区, 310120 奉贤区
320000 江苏省
320100 南京市: 320102 玄武区, 320104 秦淮区, 320105 建邺区, 320106 鼓楼区, 320111 浦口区, 320113 栖霞区, 320114 雨花台区, 320115 江宁区
320200 无锡市: 320205 锡山区, 320206 惠山区, 320211 滨湖区, 320213 梁溪区, 320214 新吴区, 320281 江阴市, 320282 宜兴市
320400 常州市: 320402 天宁区, 320404 钟楼区, 320411 新北区, 320412 武进区
320500 苏州市: 320505 虎丘区, 320506 吴中区, 320507 相城区, 320508 姑苏区, 320509 吴江区, 320581 常熟市, 320582 张家港市, 320583 昆山市, 320585 太仓市
330000 浙江省
330100 杭州市: 330102 上城区, 330105 拱墅区, 330106 西湖区, 330108 滨江区, 330109 萧山区, 330110 余杭区
330200 宁波市: 330203 海曙区, 330205 江北区, 330206 北仑区, 330211 镇海区, 330212 鄞州区
330400 嘉兴市: 330402 南湖区, 330411 秀洲区, 330481 海宁市, 330482 平湖市
370000 山东省
370100 济南市: 370102 历下区, 370103 市中区, 370104 槐荫区, 370112 历城区
370200 青岛市: 370202 市南区, 370203 市北区, 370211 黄岛区, 370212 崂山区, 370213 李沧区, 370214 城阳区
440000 广东省
440100 广州市: 440104 越秀区, 440105 海珠区, 440106 天河区, 440111 白云区, 440112 黄埔区, 440113 番禺区, 440115 南沙区
440300 深圳市: 440304 福田区, 440305 南山区, 440306 宝安区, 440307 龙岗区, 440309 龙华区, 440310 坪山区, 440311 光明区
440600 佛山市: 440604 禅城区, 440605 南海区, 440606 顺德区, 440607 三水区
441900 东莞市
`

function parseRegion(entry: string, parent_code: number): Region {
  const [code, name] = entry.trim().split(' ')
  return { code: Number(code), name, parent_code, is_leaf: 1 }
}

function parseRegions() {
  const provinces: Region[] = []
  for (const line of regionText.trim().split('\n')) {
    const [city, districts] = line.split(':')
    const code = Number.parseInt(city)
    if (code % 10000 === 0) {
      provinces.push({ ...parseRegion(city, 0), is_leaf: 2, children: [] })
      continue
    }
    const children = districts?.split(',').map(district => parseRegion(district, code))
    provinces.at(-1)!.children!.push({ ...parseRegion(city, provinces.at(-1)!.code), ...(children && { is_leaf: 2, children }) })
  }
  return provinces
}

export const regionTree = parseRegions()

const flatten = (nodes: Region[]): Region[] => nodes.flatMap(node => [node, ...flatten(node.children ?? [])])
export const regions = flatten(regionTree)

/** Returns a region and its parents, starting with the province. */
export function regionPath(code: unknown): Region[] {
  const region = regions.find(region => region.code === Number(code))
  return region ? [...regionPath(region.parent_code), region] : []
}

/** Known addresses. Every position gets the address that is nearest to it. */
export const knownPlaces: [lng: number, lat: number, code: number, name: string][] = [
  [120.7318, 31.2989, 320506, '东吴南路 31 号'],
  [120.3119, 31.4912, 320214, '锡士路 66 号'],
  [121.4737, 31.2304, 310101, '人民大道 200 号'],
  [120.1551, 30.2741, 330102, '解放东路 18 号'],
  [118.7969, 32.0603, 320102, '中山东路 300 号'],
  [113.2644, 23.1291, 440104, '东风中路 268 号'],
  [114.0579, 22.5431, 440304, '福中三路 1 号'],
  [116.4074, 39.9042, 110101, '正义路 2 号'],
  [120.3826, 36.0671, 370202, '香港中路 11 号'],
]

/** Returns the known address that is nearest to a position (longitude and latitude separated by a comma). */
export function findNearestPlace(location: string) {
  const [lng, lat] = location.split(',').map(Number)
  const [, , code, name] = knownPlaces.toSorted((a, b) => Math.hypot(a[0] - lng, a[1] - lat) - Math.hypot(b[0] - lng, b[1] - lat))[0]
  const path = regionPath(code)
  return { code, name, path, address: [...path.map(region => region.name), name].join(' ') }
}

/** Returns a position near the known address in the same city or province. `variation` varies the position. */
export function createPosition(region: number, variation: number) {
  const findPlaceInArea = (size: number) => knownPlaces.find(([, , code]) => Math.floor(code / size) === Math.floor(region / size))
  const [lng, lat] = findPlaceInArea(100) ?? findPlaceInArea(10000)!
  return [lng, lat].map((degrees, index) => (degrees + (variation * (index + 3) % 13 - 6) / 100).toFixed(4)).join(',')
}

/** Returns the distance between two positions in km, or null if one of them is unknown. */
export function getKilometers(from?: string, to?: string) {
  if (!from || !to)
    return null
  const kilometersPerDegree = 111.3
  const [[lng, lat], [otherLng, otherLat]] = [from, to].map(point => point.split(',').map(Number))
  return Number((kilometersPerDegree * Math.hypot(lat - otherLat, (lng - otherLng) * Math.cos(lat * Math.PI / 180))).toFixed(1))
}
