import { inspectionTaskRespTeam } from '@/api/dropdown'
import type { ListTab } from '@/components/pages/tabs'
import type { CardColumn } from '@/types/card'
import type { InspectionTask } from '@/types/inspection'
import { divide, multiply } from '@/utils/decimal'
import { recently } from '@/utils/relativeTime'
import { oneToALine } from '@/utils/text'
import { belonging, filterOf, hours, range, team } from '../inspection/filter'
import { hoursOf, INSPECTION_TASK_STATUS } from '../inspection/tasks'
import { kindName } from '../inspection/useKindSwitch'

/** What a card can show. */
export const cardConfig: CardColumn[] = [
  { title: '执行人/执行团队', dataIndex: 'resp_user_department', type: 'txt', default: true },
  { title: '团队', dataIndex: 'belong_team.name', type: 'txt', default: true },
  { title: '任务日期', dataIndex: 'cycle_date', type: 'txt', default: true },
  { title: '任务时间段', dataIndex: 'exec_time', type: 'txt', default: true },
  { title: 'device.name', dataIndex: 'device_names', type: 'local' },
  { title: 'single.name', dataIndex: 'single_names', type: 'local' },
  { title: 'inspection.name&&类型', dataIndex: 'type_name', type: 'local' },
  { title: '计划分类', dataIndex: 'category_path_names', type: 'txt' },
  { title: '计划周期', dataIndex: 'plan_period', type: 'txt' },
  { title: '循环周期', dataIndex: 'cycle_name', type: 'txt' },
  { title: '提醒周期', dataIndex: 'notice_cycle', type: 'txt' },
  { title: '创建时间', dataIndex: 'created_at', type: 'txt' },
  { title: '备注', dataIndex: 'content', type: 'txt' },
].map(column => ({ ...column, cardIndex: column.dataIndex }))

export const sortList = [{ id: 1, name: '执行时间', sortField: 'execute_time' }]

export const statusTabs: ListTab[] = ([3, 2, 1] as const).map(status => ({ key: status, title: INSPECTION_TASK_STATUS[status].name, conditions: { status } }))

export function createFilter() {
  return filterOf(1, [
    belonging,
    { title: '状态', dataIndex: 'status', type: 'radio-button', value: 0, options: statusTabs.map(({ key, title }) => ({ value: key, text: title })).reverse() },
    { title: '计划名称', dataIndex: 'plan_name' },
    range('执行日期', 'exec_date'),
    hours,
    { title: '执行人/执行团队', dataIndex: 'duty_name', placeholder: '执行人名/执行团队/简拼' },
    team(inspectionTaskRespTeam),
  ])
}

/** The tasks as their cards show them. */
export function toCards(tasks: InspectionTask[]) {
  return tasks.map((task) => {
    const { plan, team, resp_user_names, already_exec_count, device_or_single_count } = task
    return {
      ...task,
      created_at: recently(task.created_at),
      exec_time: hoursOf(task),
      resp_user_department: resp_user_names || team?.name,
      cycle_date: task.date_with_week_name,
      notice_cycle: plan?.notice_cycle && `每${plan.notice_cycle}分钟提醒一次`,
      type_name: plan?.type && kindName(plan.type),
      category_path_names: plan?.category_path_names,
      content: plan?.content,
      plan_period: `${plan?.start_date ?? ''}~${plan?.end_date ?? ''}`,
      device_names: oneToALine(task.device_names),
      single_names: oneToALine(task.single_names),
      progressCount: multiply(divide(already_exec_count, device_or_single_count), 100),
    }
  })
}
