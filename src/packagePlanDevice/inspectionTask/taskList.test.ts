import dayjs from 'dayjs'
import { expect, it } from 'vitest'
import type { InspectionTask } from '@/types/inspection'
import { getTaskTags } from '../inspection/tasks'
import { getDaysAround } from './days'
import { toCards } from './taskList'

const task = { id: 1, plan_id: 1, start_time: '08:00', end_time: '17:30' } as InspectionTask

it('returns 30 days before today and 29 after it', () => {
  const days = getDaysAround(dayjs('2026-03-05'))
  expect(days[0]).toEqual({ key: '2026-2-3', weekday: '二', text: 3 })
  expect(days[30]).toEqual({ key: '2026-3-5', weekday: '四', text: '今' })
  expect(days[59].key).toBe('2026-4-3')
  expect(days).toHaveLength(60)
})

it('shows the progress of a task and who is responsible', () => {
  const [userCard, teamCard] = toCards([
    { ...task, already_exec_count: 3, device_or_single_count: 4, resp_user_names: '赵志强', team: { id: 1, name: '华东服务组' } },
    { ...task, already_exec_count: 0, device_or_single_count: 0, team: { id: 1, name: '华东服务组' }, end_time: undefined },
  ])
  expect(userCard).toMatchObject({ progressCount: 75, resp_user_department: [{ real_name: '赵志强' }], exec_time: '08:00-17:30' })
  expect(teamCard).toMatchObject({ progressCount: 0, resp_user_department: [{ real_name: '华东服务组' }], exec_time: '08:00-' })
})

it('shows the tags for missed and overdue work before the status', () => {
  const names = (state: Partial<InspectionTask>) => getTaskTags({ ...task, ...state }).map(({ name }) => name)
  expect(names({ has_miss: 1, has_overdue: 1, status: 4 })).toEqual(['漏', '逾', '未完成'])
  expect(names({ has_miss: 2, has_overdue: 2, status: 2 })).toEqual(['进行中'])
  expect(names({ status: 9 as 1 })).toEqual([])
})
