import { expect, it } from 'vitest'
import type { Region } from '@/types/common'
import { setCustomerPlace, setPickedPlace, toAddress, toAddressForm, toDefaultAddress, toFullAddress } from './addressForm'

const typed = {
  province_code: 310000,
  city_code: 310100,
  area_code: 310115,
  address: '张江路 88 号',
  full_address: '上海市 浦东新区 张江路 88 号',
  is_accurate: 2 as const,
  location: '',
}
const onMap = { ...typed, is_accurate: 1 as const, location: '121.6,31.2' }
const place = { title: '科技大厦', address: '张江路 99 号', location: { lat: '31.20', lng: '121.60' }, ad_info: { adcode: '310115' } }
const point = { address: '科技大厦', is_accurate: 1, location: '121.60,31.20' }

it('sends the whole default address, or only its text if it has no region or is an unchanged point', () => {
  const region = { province_code: 310000, city_code: 310100, area_code: 310115 }
  expect(toDefaultAddress({ ...toAddressForm(typed), address: ' 张江路 1 号 ' }))
    .toEqual({ ...region, address: '张江路 1 号', is_accurate: 2, location: '' })
  // The region of the point replaces the previous one.
  expect(toDefaultAddress(setPickedPlace(toAddressForm(typed), place))).toEqual({ area_code: 310115, ...point })
  expect(toDefaultAddress(setPickedPlace(toAddressForm(typed), { ...place, ad_info: { adcode: '' } }))).toEqual({ area_code: 0, ...point })
  // The user hasn't changed the stored point.
  expect(toDefaultAddress(toAddressForm(onMap))).toEqual({ address: '张江路 88 号' })
  expect(toDefaultAddress({ ...toAddressForm(null), address: '东门' })).toEqual({ address: '东门' })
  expect(toDefaultAddress({ ...toAddressForm(null), address: '  ' })).toBeUndefined()
})

it('sends all known region codes of an address', () => {
  expect(toAddress(toAddressForm(onMap))).toEqual({
    province_code: 310000,
    city_code: 310100,
    area_code: 310115,
    address: '张江路 88 号',
    is_accurate: 1,
    location: '121.6,31.2',
  })
  expect(toAddress(setPickedPlace(toAddressForm(null), place)))
    .toEqual({ province_code: 310115, city_code: 310115, area_code: 310115, ...point })
  expect(toAddress(setPickedPlace(toAddressForm(typed), { ...place, ad_info: { adcode: '' } })))
    .toMatchObject({ province_code: 310000, area_code: 310115 })
  const twoLevels = toAddressForm({ province_code: 460000, city_code: 469001, address: '海榆路' })
  expect(twoLevels.region).toEqual([460000, 469001])
  expect(toAddress(twoLevels).area_code).toBeUndefined()
})

it('looks up the city and province of a point that a customer has picked', () => {
  const node = (code: number, name: string, children: Region[] = []): Region => ({
    code,
    name,
    parent_code: 0,
    is_leaf: children.length ? 2 : 1,
    children,
  })
  const tree = [
    node(310000, '上海市', [node(310100, '市辖区', [node(310115, '浦东新区')])]),
    node(460000, '海南省', [node(469001, '五指山市')]),
  ]
  const regionOf = (adcode: string) => setCustomerPlace(toAddressForm(typed), tree, { ...place, ad_info: { adcode } })
  expect(regionOf('310115')).toMatchObject({
    region: [310000, 310100, 310115],
    region_address: '上海市 市辖区 浦东新区',
    address: '科技大厦',
    is_accurate: 1,
    location: '121.60,31.20',
  })
  expect(regionOf('469001').region).toEqual([460000, 469001])
  // The previous region doesn't belong to the new address.
  expect(regionOf('').region).toEqual([])
})

it('removes the street from the region text of a stored point', () => {
  expect(toAddressForm(onMap).region_address).toBe('上海市 浦东新区')
  expect(toAddressForm({ ...onMap, address: '浦东', full_address: '上海市 浦东新区 浦东' }).region_address).toBe('上海市 浦东新区')
})

it('keeps the region text of an edited address while the regions haven\'t loaded', () => {
  expect(toFullAddress({ ...toAddressForm(onMap), address: '张江路 99 号' })).toBe('上海市 浦东新区 张江路 99 号')
})
