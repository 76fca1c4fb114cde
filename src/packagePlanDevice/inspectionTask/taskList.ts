import { column } from '@/components/card/column'
import { inspectionTaskRespTeam } from '@/api/dropdown'
import { dateRange, input, radio } from '@/components/filterPanel/items'
import type { ListTab } from '@/components/pages/tabs'
import { parseUserNames } from '@/components/workChat/names'
import type { InspectionTask } from '@/types/inspection'
import { divide, multiply } from '@/utils/decimal'
import { fromNowWithinYear } from '@/utils/relativeTime'
import { splitNamesIntoLines } from '@/utils/text'
import { createResponsibleFilter, createScopeFilter, createTeamFilter, createTimeFilter } from '../inspection/filter'
import { getTaskTime, INSPECTION_TASK_STATUS } from '../inspection/tasks'
import { getWorkName } from '../inspection/useKindSwitch'

export const cardConfig = [
  column('执行人/执行团队', 'resp_user_department', 'userArr'),
  column('团队', 'belong_team.name', 'txt'),
  column('任务日期', 'cycle_date', 'txt'),
  column('任务时间段', 'exec_time', 'txt'),
  column('device.name', 'device_names', 'local', false),
  column('single.name', 'single_names', 'local', false),
  column('inspection.name&&类型', 'type_name', 'local', false),
  column('计划分类', 'category_path_names', 'txt', false),
  column('计划周期', 'plan_period', 'txt', false),
  column('循环周期', 'cycle_name', 'txt', false),
  column('提醒周期', 'notice_cycle', 'txt', false),
  column('创建时间', 'created_at', 'txt', false),
  column('备注', 'content', 'txt', false),
]

export const sortList = [{ id: 1, name: '执行时间', sortField: 'execute_time' }]

export const statusTabs: ListTab[] = ([3, 2, 1] as const)
  .map(status => ({ key: status, title: INSPECTION_TASK_STATUS[status].name, conditions: { status } }))

export function createFilter() {
  return [
    createScopeFilter(),
    radio('状态', 'status', [], { options: statusTabs.map(({ key, title }) => ({ value: key, text: title })).reverse() }),
    input('计划名称', 'plan_name'),
    dateRange('执行日期', 'exec_date'),
    createTimeFilter(),
    createResponsibleFilter(),
    createTeamFilter(inspectionTaskRespTeam),
  ]
}

/** Adds and formats the values that the cards show. */
export function toCards(tasks: InspectionTask[]) {
  return tasks.map((task) => {
    const { plan, team, resp_user_names, already_exec_count, device_or_single_count } = task
    return {
      ...task,
      created_at: fromNowWithinYear(task.created_at),
      exec_time: getTaskTime(task),
      resp_user_department: resp_user_names ? parseUserNames(resp_user_names) : [{ real_name: team?.name, isTxt: true }],
      cycle_date: task.date_with_week_name,
      notice_cycle: plan?.notice_cycle && `每${plan.notice_cycle}分钟提醒一次`,
      type_name: plan?.type && getWorkName(plan.type),
      category_path_names: plan?.category_path_names,
      content: plan?.content,
      plan_period: `${plan?.start_date ?? ''}~${plan?.end_date ?? ''}`,
      device_names: splitNamesIntoLines(task.device_names),
      single_names: splitNamesIntoLines(task.single_names),
      progressCount: multiply(divide(already_exec_count, device_or_single_count), 100),
    }
  })
}
