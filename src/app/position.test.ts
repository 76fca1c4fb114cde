import { beforeEach, expect, it, vi } from 'vitest'
import { getPosition, requestPermission } from '@/host/position'
import { write } from '@/host/storage'
import { _post_form } from '@/utils/appRequest'
import { checkLocationSetting, checkWxSetting, getLocationAllInfo, reportPosition } from './position'

vi.mock('@/host/position', async original => ({
  ...await original<object>(),
  getPosition: vi.fn(),
  getPositionPermission: async () => false,
  isLocationOn: () => true,
  requestPermission: vi.fn(async () => 'denied'),
}))
vi.mock('@/utils/appRequest', async original => ({ ...await original<object>(), _post_form: vi.fn() }))

const place = {
  province: '江苏省',
  city: '苏州市',
  county: '虎丘区',
  recommend: '科技城',
  adcode: '320505',
  address: '江苏省苏州市虎丘区科技城',
}
const found = { accurate_location: '120.4,31.3', address_code: '320505', address: '科技城' }

beforeEach(() => {
  vi.mocked(getPosition).mockResolvedValue({ longitude: 120.4, latitude: 31.3 })
})

/** Mocks the backend: paths that contain one of these words succeed, all others fail. */
function mockBackend(...acceptedPaths: string[]) {
  vi.mocked(_post_form).mockImplementation((path, _params, success, _fail, complete) => {
    if (acceptedPaths.some(word => path.includes(word)))
      success?.({ data: place as never })
    complete?.(undefined)
  })
}

it.each([
  ['position and address', true, ['location2address', 'upload'], found],
  ['position and address if the backend rejects the position', true, ['location2address'], found],
  ['all parts of the address without an upload', false, ['location2address'], { ...found, address_component: place, allAddress: '江苏省 苏州市 虎丘区 科技城' }],
  ['null without an address', true, [], null],
])('returns %s', async (_, upload, accepted, info) => {
  mockBackend(...accepted)
  expect(await getLocationAllInfo(upload)).toEqual(info)
})

it('returns null if the backend finds no address', async () => {
  vi.mocked(_post_form).mockImplementation((_path, _params, success) => success?.({ data: {} as never }))
  expect(await getLocationAllInfo(true)).toBeNull()
})

it('returns null and shows an error if the position is 0,0', async () => {
  mockBackend('location2address', 'upload')
  vi.mocked(getPosition).mockResolvedValue({ longitude: 0, latitude: 0 })
  const toast = vi.fn()
  Object.assign(uni, { showToast: toast })
  expect(await getLocationAllInfo(true)).toBeNull()
  expect(toast).toHaveBeenCalledWith(expect.objectContaining({ title: '定位失败，请检查网络连接' }))
})

it('returns null if the phone finds no position, for example inside a building', async () => {
  vi.useFakeTimers()
  vi.mocked(getPosition).mockReturnValue(new Promise(() => {}))
  const info = getLocationAllInfo(true)
  await vi.advanceTimersByTimeAsync(30_000)
  expect(await info).toBeNull()
})

it('doesn\'t ask Android users for their position at every start, but when they tap a button', async () => {
  write('user', { id: 7 })
  const trackedUsers = { new_work_order: { supervision_user_ids: '7' } }
  vi.mocked(_post_form).mockImplementation((_path, _params, success) => success?.({ data: trackedUsers as never }))
  // Android ends the app before the user has answered, so the next start asks again.
  vi.mocked(requestPermission).mockReturnValueOnce(new Promise(() => {}))
  checkWxSetting()
  await reportPosition()
  await checkWxSetting()
  await checkWxSetting()
  await reportPosition()
  expect(requestPermission).toHaveBeenCalledTimes(2)
  expect(getPosition).not.toHaveBeenCalledWith('gcj02')
  expect(await checkLocationSetting()).toBe(false)
  expect(requestPermission).toHaveBeenCalledTimes(3)
  // The user allows it, but only until the app closes.
  vi.mocked(requestPermission).mockResolvedValue('granted')
  await checkLocationSetting()
  await checkWxSetting()
  expect(requestPermission).toHaveBeenCalledTimes(5)
})
