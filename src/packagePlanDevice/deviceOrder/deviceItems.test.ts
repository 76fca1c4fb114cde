import { expect, it } from 'vitest'
import type { Device } from '@/types/device'
import { mergeOrder, mergeSelection, toDeviceItems } from './deviceItems'

function device(id: number, status: number, team_id?: number) {
  return ({
    id,
    device_status: { id: status, name: `状态${status}` },
    resp_user: team_id ? { real_name: '罗永强', team_id } : null,
  }) as Device
}

const switched = (id: number, status: number) => ({ ...device(id, status), isSwitched: true })

it('returns the IDs and switched statuses of devices, and their teams if `withTeam` is set', () => {
  const devices = [device(3, 2, 7), switched(1, 4)]
  expect(toDeviceItems(devices)).toEqual([{ id: 3 }, { id: 1, device_status_id: 4 }])
  expect(toDeviceItems(devices, true)).toEqual([{ id: 3, team_id: 7 }, { id: 1, device_status_id: 4 }])
})

it('keeps the statuses that the user has switched, and takes all others from the latest order', () => {
  const order = (...devices: ReturnType<typeof device>[]) => ({
    device_items: toDeviceItems(devices),
    device_order_relation_list: devices.map(device => ({ device })),
  })
  const original = order(device(1, 1), device(2, 1))
  // The user has switched device 1 to status 3. The backend saved it, but the response was lost. Then the user has
  // switched the device back to status 1.
  const { device_items } = mergeOrder(
    order(switched(1, 1), device(2, 1)),
    original,
    order(device(1, 3), device(2, 3)),
    [order(switched(1, 3), device(2, 1))],
  )
  expect(device_items).toEqual([{ id: 1, device_status_id: 1 }, { id: 2, device_status_id: 3 }])
  // A colleague has replaced device 2 with device 9.
  expect(mergeOrder(order(switched(1, 3), device(2, 1)), original, order(device(1, 1), device(9, 2))).device_items)
    .toEqual([{ id: 1, device_status_id: 3 }, { id: 9, device_status_id: 2 }])
})

it('keeps switched statuses when the user selects devices again', () => {
  expect(mergeSelection([switched(1, 3), device(5, 1)], [device(2, 1), device(1, 1)])).toEqual([device(2, 1), switched(1, 3)])
})
