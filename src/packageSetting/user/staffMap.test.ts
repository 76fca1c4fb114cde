import { expect, it } from 'vitest'
import { findStaff, getDetails, toMapElements } from './staffMap'

const staff = [
  { id: 3, real_name: '李(东)', location: '120.7,31.2', not_finish_feedback_count: 2, not_finish_work_order_count: 3 },
  { id: 5, real_name: '李明', location: '' },
  { id: 7, real_name: '王.芳', location: '120.8,31.3' },
]

function getCallouts(mapElements: ReturnType<typeof toMapElements>) {
  return mapElements.markers.map(({ id, callout }) => `${id} ${callout!.content}`)
}

it('shows users whose position is known, and the customer only while a work order is being assigned', () => {
  const callouts = ['3 李(东)(5个服务工单)', '7 王.芳(0个服务工单)']
  const assignment = { location: '120.9,31.4', customerName: '<b>华东</b>模具', isEdit: true }
  for (const withoutCustomer of [{}, { ...assignment, isEdit: false }, { ...assignment, location: '' }])
    expect([getCallouts(toMapElements(staff, withoutCustomer)), toMapElements(staff, withoutCustomer).lines]).toEqual([callouts, []])
  const mapElements = toMapElements(staff, assignment)
  expect(getCallouts(mapElements)).toEqual([...callouts, '0 <b>华东</b>模具'])
  expect(mapElements.lines.map(({ points }) => points[1])).toEqual(Array.from({ length: 2 }, () => ({ latitude: 31.4, longitude: 120.9 })))
})

it('finds users by a part of their name, including special characters', () => {
  expect(['李', '(', '.', ''].map(name => findStaff(staff, name).map(({ id }) => id))).toEqual([[3, 5], [3], [7], []])
})

it('omits missing details', () => {
  expect(getDetails({
    id: 1,
    km: 3.2,
    last_location_time: '2024-05-06 08:30:15',
    not_finish_work_order_count: 0,
    today_finish_work_order_count: 2,
  })).toEqual(['距离：3.2KM', '定位时间：2024-05-06 08:30', '未完成工单：0 今日完成工单：2'])
  expect(getDetails({ id: 1, km: '', not_finish_work_order_count: 4, today_finish_work_order_count: null })).toEqual([])
})
