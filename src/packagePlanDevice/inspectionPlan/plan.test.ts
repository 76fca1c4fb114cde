import { expect, it } from 'vitest'
import type { InspectionPlan, PlanTarget } from '@/types/inspection'
import { describeTarget } from '../inspection/describeTarget'
import { addMonths, getMonthCells } from './month'
import { toCards } from './planList'
import { getNameWithCustomer, toDisplayedTarget } from './planTabs'

it('aligns the days of a month with the weekdays', () => {
  expect(getMonthCells(2026, 2)).toEqual(Array.from({ length: 28 }, (_, index) => index + 1))
  expect(getMonthCells(2024, 2).slice(0, 6)).toEqual([undefined, undefined, undefined, undefined, 1, 2])
  expect(getMonthCells(2024, 2)).toHaveLength(4 + 29)
})

it('changes the year when adding or subtracting months', () => {
  expect([addMonths(2026, 12, 1), addMonths(2026, 1, -1)]).toEqual([{ year: 2027, month: 1 }, { year: 2025, month: 12 }])
})

it('shows who is responsible for a plan and how many days are left', () => {
  const names = { resp_user_names: '赵志强', resp_team_name: '华东服务组' }
  const [userCard, teamCard] = toCards([
    { ...names, resp_type: 1, expiration_days: 12 },
    { ...names, resp_type: 2, expiration_days: 0 },
  ] as InspectionPlan[])
  expect(userCard).toMatchObject({ resp_user: [{ real_name: '赵志强' }], expiration_days: '12天' })
  expect(teamCard).toMatchObject({ resp_user: [{ real_name: '华东服务组' }], expiration_days: '已结束' })
})

it('shows a product with its customer, name and code', () => {
  const single = {
    id: 3,
    code: 'S1003',
    resp_user: '赵志强',
    goods: { name: '加工中心', avatars: ['a.png'] },
    customer: { id: 1, name: '' },
  }
  const product = { single, single_id: 3 } as unknown as PlanTarget
  expect(getNameWithCustomer(product)).toBe('加工中心[S1003]')
  expect(getNameWithCustomer({ ...product, single: { ...single, customer: { id: 1, name: '华辰精机' } } } as unknown as PlanTarget))
    .toBe('华辰精机/加工中心[S1003]')
  const { name, photo, lines } = describeTarget(toDisplayedTarget(product))
  expect([name, photo, ...lines.map(({ label, value }) => `${label}:${value}`)])
    .toEqual(['加工中心', 'a.png', '产品规格:undefined', '产品编号:S1003', '产品类别:无', '负责人:赵志强'])
})
