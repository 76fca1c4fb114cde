import { expect, it } from 'vitest'
import { toAddressForm } from '@/components/place/addressForm'
import { checkAddress, toReportParams } from './report'

it('requires a region and an address only if the enterprise does, and limits the length of the address', () => {
  const place = (address: string, region = [310000]) => ({ ...toAddressForm(), region, address })
  expect([
    checkAddress(place('', []), false),
    checkAddress(place('', []), true)?.msg,
    checkAddress(place(''), true)?.msg,
    checkAddress(place('路'.repeat(70)), true),
    checkAddress(place('路'.repeat(71), []), true)?.msg,
  ]).toEqual([undefined, '请选择地区', '请填写地址', undefined, '地址最多可以输入 70 个字符'])
})

it('sends the files as `attachmentList` and `attachment_list`, and the region as codes', () => {
  const files = [{ url: '/a.png', full_url: '/a.png' }]
  const place = { ...toAddressForm(), region: [460000, 469001], address: '海榆路' }
  expect(toReportParams({ content: '异响', place, attachmentList: files })).toEqual({
    content: '异响',
    province_code: 460000,
    city_code: 469001,
    area_code: undefined,
    address: '海榆路',
    is_accurate: 2,
    location: '',
    attachmentList: files,
    attachment_list: files,
  })
  expect(toReportParams({ content: '异响', attachmentList: [] })).toEqual({ content: '异响', attachmentList: [] })
})
