import { beforeEach, expect, it, vi } from 'vitest'
import { getPosition } from '@/host/position'
import { _post_form } from '@/utils/appRequest'
import { getLocationAllInfo } from './position'

vi.mock('@/host/position', () => ({ getPosition: vi.fn() }))
vi.mock('@/utils/appRequest', async original => ({ ...await original<object>(), _post_form: vi.fn() }))

const place = { province: '江苏省', city: '苏州市', county: '虎丘区', recommend: '科技城', adcode: '320505', address: '江苏省苏州市虎丘区科技城' }
const found = { accurate_location: '120.4,31.3', address_code: '320505', address: '科技城' }

beforeEach(() => {
  vi.mocked(getPosition).mockResolvedValue({ longitude: 120.4, latitude: 31.3 })
})

/** Lets the backend answer the paths that contain one of these words, and refuse all others. */
function accept(...words: string[]) {
  vi.mocked(_post_form).mockImplementation((path, _params, success, _fail, complete) => {
    if (words.some(word => path.includes(word)))
      success?.({ data: place as never })
    complete?.(undefined)
  })
}

it.each([
  ['position and address', true, ['location2address', 'upload'], found],
  ['the same when the backend refuses to keep the position', true, ['location2address'], found],
  ['the whole place to those who keep it themselves', false, ['location2address'], { ...found, address_component: place, allAddress: '江苏省 苏州市 虎丘区 科技城' }],
  ['null without an address', true, [], null],
])('answers %s', async (_, upload, accepted, info) => {
  accept(...accepted)
  expect(await getLocationAllInfo(upload)).toEqual(info)
})

it('answers null, and says why, where the phone claims to be at 0,0', async () => {
  accept('location2address', 'upload')
  vi.mocked(getPosition).mockResolvedValue({ longitude: 0, latitude: 0 })
  const told = vi.fn()
  Object.assign(uni, { showToast: told })
  expect(await getLocationAllInfo(true)).toBeNull()
  expect(told).toHaveBeenCalledWith(expect.objectContaining({ title: '定位失败，请检查网络连接' }))
})

it('answers null inside a building, where the phone hears no satellite', async () => {
  vi.useFakeTimers()
  vi.mocked(getPosition).mockReturnValue(new Promise(() => {}))
  const info = getLocationAllInfo(true)
  await vi.advanceTimersByTimeAsync(30_000)
  expect(await info).toBeNull()
})
