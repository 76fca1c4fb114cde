import { expect, it, vi } from 'vitest'
import { toForm } from '@/components/place/addressForm'
import { closeWith, placeProblem, readLink, toReport } from './report'

it('takes only numbers for ids from a link', () => {
  const link = readLink({ enterpriseId: '1', userId: '1 OR 1=1', singleId: '../2', customerId: '', code: 'LZ-1' })
  expect(['enterpriseId', 'userId', 'singleId', 'customerId', 'missing'].map(link.id)).toEqual([1, undefined, undefined, undefined, undefined])
  expect([link.text('code'), link.text('missing')]).toEqual(['LZ-1', ''])
})

it('asks for a region before an address, and only where the enterprise wants them', () => {
  const place = (address: string, region = [310000]) => ({ ...toForm(), region, address })
  expect([
    placeProblem(place('', []), false),
    placeProblem(place('', []), true)?.msg,
    placeProblem(place(''), true)?.msg,
    placeProblem(place('路'.repeat(70)), true),
    placeProblem(place('路'.repeat(71), []), true)?.msg,
  ]).toEqual([undefined, '请选择地区', '请填写地址', undefined, '地址最多可以输入 70 个字符'])
})

it('sends the files under both names and the place as codes', () => {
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

it('leaves the form that was sent, and no other page', async () => {
  const [product, form] = [{}, {}]
  const open = (...pages: object[]) => vi.stubGlobal('getCurrentPages', () => pages)
  const leave = vi.fn()

  open(product, form)
  await closeWith(Promise.resolve('kept'), () => {}, leave)
  expect(leave.mock.calls).toEqual([['kept']])
  // The customer goes back while the message is up.
  await closeWith(Promise.resolve('kept'), () => open(product), leave)
  expect(leave).toHaveBeenCalledTimes(1)
})
