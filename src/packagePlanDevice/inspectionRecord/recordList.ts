import { inspectionRecordRespTeam } from '@/api/dropdown'
import type { CardColumn } from '@/types/card'
import type { MaintenanceType } from '@/types/inspection'
import { optionsOf } from '../filterOptions'
import { filterOf, labelled, range, result, team } from '../inspection/filter'

/** What a card can show. */
export const cardConfig: CardColumn[] = [
  { title: 'inspection.name&&计划', dataIndex: 'inspection_plan.name', type: 'local', default: true },
  { title: 'device.name&&类别', dataIndex: 'device.category_path_names', type: 'local' },
  { title: '维修工单', dataIndex: 'device_order.code', type: 'txt' },
  { title: 'single.name&&类别', dataIndex: 'single.category_path_names', type: 'local' },
  { title: '执行人', dataIndex: 'user', type: 'user', default: true },
  { title: '团队', dataIndex: 'belong_team.name', type: 'txt', default: true },
  { title: '执行时间', dataIndex: 'created_at', type: 'txt', default: true },
].map(column => ({ ...column, cardIndex: column.dataIndex }))

export const sortList = [{ id: 1, name: '执行时间', sortField: 'created_at' }]

export function createFilter(kind: MaintenanceType) {
  return filterOf(kind, [
    result,
    { title: '计划名称', dataIndex: 'plan_name' },
    { title: 'device.name&&名称', dataIndex: 'device_name', of: 1 },
    { title: 'single.name&&名称', dataIndex: 'goods_name', of: 2 },
    { title: 'device.name&&类别', dataIndex: 'device_category_id', searchKey: 'device_name_category_id', type: 'multi-picker', categoryFieldNames: labelled, load: optionsOf('device_type'), of: 1 },
    { title: 'single.name&&类别', dataIndex: 'goods_category_id', type: 'multi-picker', categoryFieldNames: labelled, load: optionsOf('goods_category'), of: 2 },
    { title: 'inspection.name&&内容', dataIndex: 'inspection_content_name' },
    { title: '执行人', dataIndex: 'user_name' },
    team(inspectionRecordRespTeam),
    range('执行时间', 'created_at'),
    { title: '维修工单', dataIndex: 'device_order_code' },
  ])
}
