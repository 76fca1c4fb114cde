import { column } from '@/components/card/column'
import { inspectionRecordRespTeam } from '@/api/dropdown'
import { dateRange, input, treeNode } from '@/components/filterPanel/items'
import { defaultFieldNames } from '@/components/picker/cascade'
import type { MaintenanceType } from '@/types/inspection'
import { createOptionsLoader } from '../filterOptions'
import { createResultFilter, createTeamFilter, onlyForDevices, onlyForProducts } from '../inspection/filter'

export const cardConfig = [
  column('inspection.name&&计划', 'inspection_plan.name', 'local'),
  column('device.name&&类别', 'device.category_path_names', 'local', false),
  column('维修工单', 'device_order.code', 'txt', false),
  column('single.name&&类别', 'single.category_path_names', 'local', false),
  column('执行人', 'user', 'user'),
  column('团队', 'belong_team.name', 'txt'),
  column('执行时间', 'created_at', 'txt'),
]

export const sortList = [{ id: 1, name: '执行时间', sortField: 'created_at' }]

export function createFilter(kind: MaintenanceType) {
  return [
    createResultFilter(),
    input('计划名称', 'plan_name'),
    ...onlyForDevices(kind, [input('device.name&&名称', 'device_name')]),
    ...onlyForProducts(kind, [input('single.name&&名称', 'goods_name')]),
    ...onlyForDevices(kind, [treeNode('device.name&&类别', 'device_category_id', createOptionsLoader('device_type'), {
      searchKey: 'device_name_category_id',
      categoryFieldNames: defaultFieldNames,
    })]),
    ...onlyForProducts(kind, [treeNode('single.name&&类别', 'goods_category_id', createOptionsLoader('goods_category'))]),
    input('inspection.name&&内容', 'inspection_content_name'),
    input('执行人', 'user_name'),
    createTeamFilter(inspectionRecordRespTeam),
    dateRange('执行时间', 'created_at'),
    input('维修工单', 'device_order_code'),
  ]
}
