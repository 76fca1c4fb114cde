import { column } from '@/components/card/column'
import { pointInspectionRecordRespTeam } from '@/api/dropdown'
import { dateRange, input, nameSearchText, picker, treeNode } from '@/components/filterPanel/items'
import { defaultFieldNames } from '@/components/picker/cascade'
import type { MaintenanceType } from '@/types/inspection'
import { createOptionsLoader } from '../filterOptions'
import { createResultFilter, createTeamFilter, onlyForDevices, onlyForProducts } from '../inspection/filter'

export const cardConfig = [
  column('point_inspection.name&&人', 'user', 'user_local', true, { cardIndex: 'user.real_name' }),
  column('团队', 'belong_team.name', 'txt', true, { cardIndex: 'team_name' }),
  column('point_inspection.name&&时间', 'created_at', 'local'),
]

export function createFilter(kind: MaintenanceType) {
  return [
    createResultFilter(),
    ...onlyForDevices(kind, [
      input('device.name&&名称', 'device_name'),
      input('device.name&&编号', 'device_code'),
      treeNode('device.name&&类别', 'device_category_id', createOptionsLoader('device_type'), {
        searchKey: 'device_name_category_id',
        categoryFieldNames: defaultFieldNames,
      }),
    ]),
    ...onlyForProducts(kind, [
      input('single.name&&名称', 'single_goods_name', '', { searchKey: 'goods_name' }),
      input('single.name&&编号', 'single_code'),
      treeNode('single.name&&类别', 'single_category_id', createOptionsLoader('goods_category')),
      input('customer.name', 'single_customer_name', nameSearchText('customer.name&&/简拼')),
      picker('single.name&&保修状态', 'single_in_guarantee', undefined, { options: [{ id: 1, name: '保内' }, { id: 2, name: '保外' }] }),
    ]),
    input('point_inspection.name&&人', 'user_name'),
    dateRange('point_inspection.name&&时间', 'created_at', { savedAs: 'customer_createDate' }),
    createTeamFilter(pointInspectionRecordRespTeam),
  ]
}
