import { column } from '@/components/card/column'
import { getInspectionTeamDropdown } from '@/api/dropdown'
import { dateRange, input, nameSearchText, radio, treeNode } from '@/components/filterPanel/items'
import { parseUserNames } from '@/components/workChat/names'
import { Enums } from '@/enums'
import type { InspectionPlan, MaintenanceType } from '@/types/inspection'
import { splitNamesIntoLines } from '@/utils/text'
import { createOptionsLoader } from '../filterOptions'
import { createResponsibleFilter, createScopeFilter, createTeamFilter, createTimeFilter, onlyForDevices, onlyForProducts } from '../inspection/filter'

export const cardConfig = [
  column('inspection.name&&device.name', 'device_names', 'local', false),
  column('执行人/执行团队', 'resp_user', 'userArr'),
  column('团队', 'belong_team.name', 'txt'),
  column('时间段', 'plan_execute_times', 'txt'),
  column('循环周期', 'cycle_name', 'txt'),
  column('device.name&&数量', 'device_count', 'local', false),
  column('single.name&&数量', 'single_count', 'local', false),
  column('inspection.name&&single.name', 'single_names', 'local', false),
  column('计划分类', 'category_path_names', 'txt', false),
  column('已完成任务数', 'finish_task_count', 'number', false),
  column('上次完成任务时间', 'last_finish_task_finish_time', 'txt', false),
  column('customer.name', 'customer_names', 'local', false),
  column('备注', 'content', 'txt', false),
  column('创建时间', 'created_at', 'txt', false),
  column('计划周期', 'plan_period', 'txt', false),
  column('计划剩余天数', 'expiration_days', 'txt', false),
]

export const sortList = [
  { id: 1, name: '计划分类', sortField: 'category_id' },
  { id: 2, name: '已完成任务数', sortField: 'finish_task_count' },
  { id: 3, name: '上次完成任务时间', sortField: 'last_finish_task_finish_time' },
  { id: 4, name: '设备数量', sortField: 'device_count' },
  { id: 5, name: '计划剩余天数', sortField: 'end_date' },
  { id: 6, name: '创建日期', sortField: 'created_at' },
]

/** Adds and formats the values that the cards show. */
export function toCards(plans: InspectionPlan[]): any[] {
  return plans.map((plan) => {
    const { expiration_days = 0, resp_type, resp_user_names, resp_team_name, device_or_single_count, start_date, end_date } = plan
    return {
      ...plan,
      expiration_days: expiration_days > 0 ? `${expiration_days}天` : '已结束',
      resp_user: resp_type === Enums.RESPONSIBILITY_TYPE.PEOPLE.v
        ? parseUserNames(resp_user_names)
        : [{ real_name: resp_team_name, isTxt: true }],
      device_count: device_or_single_count,
      single_count: device_or_single_count,
      plan_period: `${start_date ?? ''}~${end_date ?? ''}`,
      device_names: splitNamesIntoLines(plan.device_names),
      single_names: splitNamesIntoLines(plan.single_names),
      customer_names: splitNamesIntoLines(plan.customer_names),
    }
  })
}

export function createFilter(kind: MaintenanceType) {
  return [
    createScopeFilter(),
    radio('启用/禁用', 'is_enable', ['启用', '禁用']),
    // `options: undefined` removes the default option "全部". Otherwise it would be visible until the options have loaded.
    ...onlyForDevices(kind, [radio('inspection.name&&device.name&&produce_line.name', 'produce_line_id', [], {
      options: undefined,
      load: createOptionsLoader('craft_produce_line', ({ id, name }) => ({ value: id, text: name })),
    })]),
    input('计划名称', 'plan_name'),
    ...onlyForDevices(kind, [
      input('inspection.name&&device.name', 'device_name'),
      input('inspection.name&&device.name&&编号', 'device_code'),
    ]),
    ...onlyForProducts(kind, [
      input('inspection.name&&single.name', 'goods_name', 'inspection.name&&single.name&&/简拼'),
      input('inspection.name&&single.name&&编号', 'single_code'),
      input('customer.name', 'customer_name', nameSearchText('customer.name&&名/简拼')),
    ]),
    createResponsibleFilter(),
    createTeamFilter(getInspectionTeamDropdown),
    treeNode('inspection.name&&计划分类', 'category_id', createOptionsLoader('inspection_plan_category'), { searchKey: 'category' }),
    ...onlyForDevices(kind, [treeNode(
      'inspection.name&&device.name&&workshop.name',
      'workshop_id',
      createOptionsLoader('category_workshop'),
      { searchKey: 'workshop' },
    )]),
    dateRange('开始时间', 'start_time'),
    createTimeFilter(),
    dateRange('创建时间', 'created_at'),
  ]
}
