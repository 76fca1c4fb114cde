import { pointInspectionRecordRespTeam } from '@/api/dropdown'
import { globalData } from '@/state/session'
import type { CardColumn } from '@/types/card'
import type { MaintenanceType } from '@/types/inspection'
import { optionsOf } from '../filterOptions'
import { filterOf, labelled, range, result, team } from '../inspection/filter'

/** What a card can show. */
export const cardConfig: CardColumn[] = [
  { cardIndex: 'user.real_name', title: 'point_inspection.name&&人', appTitle: 'point_inspection.name&&人', dataIndex: 'user.real_name', type: 'local', default: true },
  { cardIndex: 'team_name', title: '团队', dataIndex: 'belong_team.name', type: 'txt', default: true },
  { cardIndex: 'created_at', title: 'point_inspection.name&&时间', appTitle: 'point_inspection.name&&时间', dataIndex: 'created_at', type: 'local', default: true },
]

export function createFilter(kind: MaintenanceType) {
  return filterOf(kind, [
    result,
    { title: 'device.name&&名称', dataIndex: 'device_name', of: 1 },
    { title: 'single.name&&名称', dataIndex: 'single_goods_name', searchKey: 'goods_name', of: 2 },
    { title: 'device.name&&编号', dataIndex: 'device_code', of: 1 },
    { title: 'single.name&&编号', dataIndex: 'single_code', of: 2 },
    { title: 'device.name&&类别', dataIndex: 'device_category_id', searchKey: 'device_name_category_id', type: 'multi-picker', categoryFieldNames: labelled, load: optionsOf('device_type'), of: 1 },
    { title: 'single.name&&类别', dataIndex: 'single_category_id', type: 'multi-picker', categoryFieldNames: labelled, load: optionsOf('goods_category'), of: 2 },
    { title: 'customer.name', dataIndex: 'single_customer_name', placeholder: globalData.environment ? '人名' : 'customer.name&&/简拼', of: 2 },
    { title: 'single.name&&保修状态', dataIndex: 'single_in_guarantee', type: 'my-picker', value: 0, options: [{ id: 1, name: '保内' }, { id: 2, name: '保外' }], of: 2 },
    { title: 'point_inspection.name&&人', dataIndex: 'user_name' },
    { ...range('point_inspection.name&&时间', 'created_at'), searchKey: 'customer_createDate' },
    team(pointInspectionRecordRespTeam),
  ])
}
