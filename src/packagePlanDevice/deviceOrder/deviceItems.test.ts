import { expect, it } from 'vitest'
import type { Device } from '@/types/device'
import { deviceItems, takeChosen } from './deviceItems'

function device(id: number, status: number, team_id?: number) {
  return ({ id, device_status: { id: status, name: `状态${status}` }, resp_user: team_id ? { real_name: '罗永强', team_id } : null }) as Device
}

it('names each device with its status, and with its team once devices were chosen', () => {
  const devices = [device(3, 2, 7), device(1, 4)]
  expect(deviceItems(devices)).toEqual([{ id: 3, device_status_id: 2 }, { id: 1, device_status_id: 4 }])
  expect(deviceItems(devices, true)).toEqual([{ id: 3, device_status_id: 2, team_id: 7 }, { id: 1, device_status_id: 4 }])
})

it('keeps a status that was switched before the devices were chosen again', () => {
  const switched = device(1, 3)
  expect(takeChosen([switched, device(5, 1)], [device(2, 1), device(1, 1)])).toEqual([device(2, 1), switched])
})
