import { expect, it } from 'vitest'
import { toRegionLocation } from './geocoding'

const point = { longitude: 121.4, latitude: 31.2 }

it.each([
  ['province, city and district', { adcode: '320505', province: '江苏省', city: '苏州市', county: '虎丘区' }, [320000, 320500, 320505], ['江苏省', '苏州市', '虎丘区']],
  ['a municipality, which is its own city', { adcode: '310115', province: '上海市', city: '上海市', district: '浦东新区' }, [310000, 310115], ['上海市', '浦东新区']],
  ['a municipality whose city is left out', { adcode: '310115', province: '上海市', district: '浦东新区' }, [310000, 310115], ['上海市', '浦东新区']],
  ['a city without districts', { adcode: '441900', province: '广东省', city: '东莞市', district: '东莞市' }, [440000, 441900], ['广东省', '东莞市']],
  ['nothing where there is no code', {}, [], []],
])('names %s', (_, place, region, regionStr) => {
  expect(toRegionLocation(point, place)).toMatchObject({ region, regionStr })
})

it('prefers the name that a point brings to the one of the map', () => {
  const place = { recommend: '世纪公园' }
  expect(toRegionLocation({ ...point, name: '三号门' }, place)).toMatchObject({ recommend: '三号门', coordinate: '121.4,31.2' })
  expect(toRegionLocation(point, place).recommend).toBe('世纪公园')
})
