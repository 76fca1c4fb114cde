import { getInspectionTeamDropdown } from '@/api/dropdown'
import { Enums } from '@/enums'
import { globalData } from '@/state/session'
import type { CardColumn } from '@/types/card'
import type { InspectionPlan, MaintenanceType } from '@/types/inspection'
import { oneToALine } from '@/utils/text'
import { optionsOf } from '../filterOptions'
import { belonging, filterOf, hours, oneOf, range, team } from '../inspection/filter'

/** What a card can show. */
export const cardConfig: CardColumn[] = [
  { title: 'inspection.name&&device.name', dataIndex: 'device_names', type: 'local' },
  { title: '执行人/执行团队', dataIndex: 'resp_user', type: 'txt', default: true },
  { title: '团队', dataIndex: 'belong_team.name', type: 'txt', default: true },
  { title: '时间段', dataIndex: 'plan_execute_times', type: 'txt', default: true },
  { title: '循环周期', dataIndex: 'cycle_name', type: 'txt', default: true },
  { title: 'device.name&&数量', dataIndex: 'device_count', type: 'local' },
  { title: 'single.name&&数量', dataIndex: 'single_count', type: 'local' },
  { title: 'inspection.name&&single.name', dataIndex: 'single_names', type: 'local' },
  { title: '计划分类', dataIndex: 'category_path_names', type: 'txt' },
  { title: '已完成任务数', dataIndex: 'finish_task_count', type: 'number' },
  { title: '上次完成任务时间', dataIndex: 'last_finish_task_finish_time', type: 'txt' },
  { title: 'customer.name', dataIndex: 'customer_names', type: 'local' },
  { title: '备注', dataIndex: 'content', type: 'txt' },
  { title: '创建时间', dataIndex: 'created_at', type: 'txt' },
  { title: '计划周期', dataIndex: 'plan_period', type: 'txt' },
  { title: '计划剩余天数', dataIndex: 'expiration_days', type: 'txt' },
].map(column => ({ ...column, cardIndex: column.dataIndex }))

export const sortList = [
  { id: 1, name: '计划分类', sortField: 'category_id' },
  { id: 2, name: '已完成任务数', sortField: 'finish_task_count' },
  { id: 3, name: '上次完成任务时间', sortField: 'last_finish_task_finish_time' },
  { id: 4, name: '设备数量', sortField: 'device_count' },
  { id: 5, name: '计划剩余天数', sortField: 'end_date' },
  { id: 6, name: '创建日期', sortField: 'created_at' },
]

/** The plans as their cards show them: some values become texts. */
export function toCards(plans: InspectionPlan[]): any[] {
  return plans.map((plan) => {
    const { expiration_days = 0, resp_type, resp_user_names, resp_team_name, device_or_single_count, start_date, end_date } = plan
    return {
      ...plan,
      expiration_days: expiration_days > 0 ? `${expiration_days}天` : '已结束',
      resp_user: resp_type === Enums.RESPONSIBILITY_TYPE.PEOPLE.v ? resp_user_names : resp_team_name,
      device_count: device_or_single_count,
      single_count: device_or_single_count,
      plan_period: `${start_date ?? ''}~${end_date ?? ''}`,
      device_names: oneToALine(plan.device_names),
      single_names: oneToALine(plan.single_names),
      customer_names: oneToALine(plan.customer_names),
    }
  })
}

/** An enterprise may have no use for workshops and production lines. */
export function createFilter(kind: MaintenanceType, hasWorkshops: boolean) {
  return filterOf(kind, [
    belonging,
    { title: '启用/禁用', dataIndex: 'is_enable', ...oneOf('全部', '启用', '禁用') },
    { title: 'inspection.name&&device.name&&produce_line.name', dataIndex: 'produce_line_id', type: 'radio-button', value: 0, load: optionsOf('craft_produce_line', ({ id, name }) => ({ value: id, text: name })), of: 1 },
    { title: '计划名称', dataIndex: 'plan_name' },
    { title: 'inspection.name&&device.name', dataIndex: 'device_name', of: 1 },
    { title: 'inspection.name&&device.name&&编号', dataIndex: 'device_code', of: 1 },
    { title: 'inspection.name&&single.name', dataIndex: 'goods_name', placeholder: 'inspection.name&&single.name&&/简拼', of: 2 },
    { title: 'inspection.name&&single.name&&编号', dataIndex: 'single_code', of: 2 },
    { title: 'customer.name', dataIndex: 'customer_name', placeholder: globalData.environment ? '人名' : 'customer.name&&名/简拼', of: 2 },
    { title: '执行人/执行团队', dataIndex: 'duty_name', placeholder: '执行人名/执行团队/简拼' },
    team(getInspectionTeamDropdown),
    { title: 'inspection.name&&计划分类', dataIndex: 'category_id', searchKey: 'category', type: 'multi-picker', load: optionsOf('inspection_plan_category') },
    { title: 'inspection.name&&device.name&&workshop.name', dataIndex: 'workshop_id', searchKey: 'workshop', type: 'multi-picker', load: optionsOf('category_workshop'), of: 1 },
    range('开始时间', 'start_time'),
    hours,
    range('创建时间', 'created_at'),
  ]).filter(({ dataIndex }) => hasWorkshops || !['workshop_id', 'produce_line_id'].includes(dataIndex))
}
