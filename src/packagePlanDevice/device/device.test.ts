import { expect, it } from 'vitest'
import type { Device } from '@/types/device'
import { write } from '@/host/storage'
import { getTags, removeWorkshopLines } from './device'
import { defaultsToFirstTeam, getInitialDevice, toRequest } from './form'
import { createRecordTabs } from './tabs'

const entered = { name: '磨床', device_status: { id: 3, name: '维修中' }, category_path_ids: [10, 13], team_id: 2, resp_user_id: 6 }
const stored = { workshop_path_ids: [1, 2], produce_line_id: 4 } as Partial<Device>

it.each([
  ['keeps the stored values of hidden fields', stored, {}, { workshop_id: 2, produce_line_id: 4 }],
  ['clears fields', stored, { workshop_path_ids: [], produce_line_id: null }, { workshop_id: '', produce_line_id: null }],
  ['new device', {}, {}, { workshop_id: '', produce_line_id: '' }],
])('converts the form values to request parameters: %s', (_, previous, changes, workshopAndLine) => {
  expect(toRequest(previous, { ...entered, ...changes }))
    .toEqual({ name: '磨床', device_status_id: 3, category_id: 13, team_id: 2, resp_user_id: 6, ...workshopAndLine })
})

it.each([
  ['their own devices', 1, true, 7],
  ['devices of their team', 2, true, undefined],
  ['all devices', 3, false, undefined],
])('sets the initial values of a new device for users who manage %s', (_, data_permission, usesFirstSelectableTeam, responsibleUserId) => {
  write('role', { device: { manage: { data_permission } } })
  write('user', { id: 7, real_name: '罗永强', team: [{ id: 3, name: '华南服务组' }] })
  expect(defaultsToFirstTeam()).toBe(usesFirstSelectableTeam)
  expect(getInitialDevice()).toMatchObject({ team_id: 3 })
  expect(getInitialDevice().resp_user_id).toBe(responsibleUserId)
})

it('shows the state of a device as tags', () => {
  const texts = (device: Partial<Device>) => getTags(device as Device).map(({ text }) => text)
  expect(texts({ is_enable: 2, is_have_plan: 1, device_status: { id: 1, name: '待机' } })).toEqual(['已禁用', '待机', '有维保计划'])
  expect(texts({ is_enable: 1, is_have_plan: 2 })).toEqual(['无维保计划'])
})

it('removes the workshop from the lines of a card', () => {
  expect(removeWorkshopLines([{ label: '车间', value: '', type: 'txt' }, { label: '团队', value: '', type: 'txt' }])).toHaveLength(1)
})

it('converts the records of each tab to cards', () => {
  const [plan, record, order, spotCheck] = createRecordTabs().map(({ toCard }) => toCard)
  expect(record({ device: { name: '磨床', code: 'SB3' } }).title).toBe('磨床[SB3]')
  expect(record({ single: { goods: { name: '空压机' }, code: 'C1' } }).title).toBe('空压机[C1]')
  expect(spotCheck({ point_inspection_plan: {} }).title).toBe('')
  expect(order({ code: 'WX1', device_names: '磨床\\n车床' }).lines[0].value).toBe('磨床\n车床')
  expect(plan({ name: '月检', created_at: '2020-01-02 03:04:05' }).lines[3].value).toBe('2020-01-02 03:04:05')
})
