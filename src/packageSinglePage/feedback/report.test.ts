import { expect, it } from 'vitest'
import { toForm } from '@/components/place/addressForm'
import { placeProblem, toReport } from './report'

it('requires a region and an address only if the enterprise does, and limits the length', () => {
  const place = (address: string, region = [310000]) => ({ ...toForm(), region, address })
  expect([
    placeProblem(place('', []), false),
    placeProblem(place('', []), true)?.msg,
    placeProblem(place(''), true)?.msg,
    placeProblem(place('路'.repeat(70)), true),
    placeProblem(place('路'.repeat(71), []), true)?.msg,
  ]).toEqual([undefined, '请选择地区', '请填写地址', undefined, '地址最多可以输入 70 个字符'])
})

it('sends the files under both keys, and the region as codes', () => {
  const files = [{ url: '/a.png', full_url: '/a.png' }]
  const place = { ...toForm(), region: [460000, 469001], address: '海榆路' }
  expect(toReport({ content: '异响', place, attachmentList: files })).toEqual({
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
  expect(toReport({ content: '异响', attachmentList: [] })).toEqual({ content: '异响', attachmentList: [] })
})
