import { deviceOrderTeamSelect } from '@/api/dropdown'
import type { FilterItem } from '@/components/filterPanel/types'
import type { ListTab } from '@/components/pages/tabs'
import { Enums } from '@/enums'
import type { CardColumn } from '@/types/card'
import type { DeviceOrder } from '@/types/device'
import { recently } from '@/utils/relativeTime'
import { oneToALine } from '@/utils/text'
import { optionsOf } from '../filterOptions'

const { WAIT_RECEIVE, EXECUTING, WAIT_AUDIT, FINISH, REJECT, DISPATCH } = Enums.DEVICE_ORDER_STATUS

export const statusTabs: ListTab[] = [
  { key: 0, title: '全部', count: 'total' },
  { key: DISPATCH.v, title: '待派单', count: 'dispatch' },
  { key: WAIT_RECEIVE.v, title: '待接单', count: 'wait_receive' },
  { key: EXECUTING.v, title: '处理中', count: 'executing' },
  { key: WAIT_AUDIT.v, title: '待审核', count: 'wait_audit' },
  { key: REJECT.v, title: '审核退回', count: 'reject' },
  { key: FINISH.v, title: '已完成', count: 'finish' },
].map(tab => ({ ...tab, conditions: { status: tab.key } }))

/** What a card can show. */
export const cardConfig: CardColumn[] = [
  { cardIndex: 'device_names', title: 'device.name&&名称', appTitle: 'device.name&&名称', dataIndex: 'device_names', type: 'local', default: true },
  { cardIndex: 'handler_user', title: '处理人', dataIndex: 'handler_user', type: 'userArr', default: true },
  { cardIndex: 'belong_team_id', title: '团队', dataIndex: 'belong_team.name', type: 'txt', default: false },
  { cardIndex: 'repair_use_time', title: '维修总用时', dataIndex: 'repair_use_time', type: 'txt', default: true },
  { cardIndex: 'total_use_time', title: '工单总用时', dataIndex: 'total_use_time', type: 'txt', default: true },
  { cardIndex: 'receive_time', title: '接单时间', dataIndex: 'receive_time', type: 'dateTime', default: false },
  { cardIndex: 'finish_time', title: '处理时间', dataIndex: 'finish_time', type: 'dateTime', default: false },
  { cardIndex: 'profile', title: '故障描述', dataIndex: 'profile', type: 'txt', default: true },
  { cardIndex: 'create_user', title: '报修人', dataIndex: 'create_user_real_name', type: 'txt', default: false },
  { cardIndex: 'created_at', title: '报修时间', dataIndex: 'created_at', type: 'dateTime', default: false },
  { cardIndex: 'audit_user', title: '审核人', dataIndex: 'audit_user', type: 'user', default: false },
  { cardIndex: 'audit_time', title: '审核时间', dataIndex: 'audit_time', type: 'dateTime', default: false },
  { cardIndex: 'is_sign_name', title: '签字状态', dataIndex: 'is_sign', type: 'enums_tag', enumsIndex: 'SIGN_TYPE', colorIndex: 'is_sign_tag_class', default: false },
]

/** The orders as their cards show them. */
export function toCards(orders: DeviceOrder[]): DeviceOrder[] {
  return orders.map((order) => {
    const { created_at, device_names, handler_names, handlers, department_path_names } = order
    return {
      ...order,
      created_at: recently(created_at),
      handler_user: handler_names ? handlers : [{ real_name: department_path_names }],
      device_names: oneToALine(device_names),
    }
  })
}

const loadTeams = async () => ({ options: (await deviceOrderTeamSelect()).data })

/** The filter writes what is chosen into its items, so every visit gets its own. */
export function createFilter(): FilterItem[] {
  const { YES, NO } = Enums.SIGN_TYPE
  const options = [{ value: 0, text: '全部' }, ...[YES, NO].map(({ v, name }) => ({ value: v, text: name }))]
  return [
    { title: 'device.name&&produce_line.name', dataIndex: 'device_produce_line_id', searchKey: 'produce_line_id', viewId: 'device_produce_line_id', type: 'my-picker', load: optionsOf('craft_produce_line') },
    { title: 'device.name&&类别', dataIndex: 'device_category_id', searchKey: 'category_id', viewId: 'type-id-category', type: 'multi-picker', categoryFieldNames: { label: 'label', value: 'value', children: 'children' }, load: optionsOf('device_type') },
    { title: 'device.name&&workshop.name', dataIndex: 'device_workshop_id', searchKey: 'workshop', viewId: 'work-shop-category', type: 'multi-picker', load: optionsOf('category_workshop') },
    { title: '工单编号', dataIndex: 'code', searchKey: 'code', type: 'input' },
    { title: 'device.name&&名称', dataIndex: 'device_name', searchKey: 'device_name', type: 'input', inputType: 'text' },
    { title: 'device.name&&编号', dataIndex: 'device_code', searchKey: 'device_code', type: 'input', inputType: 'text' },
    { title: '团队', dataIndex: 'belong_team_id', searchKey: 'belong_team_id', viewId: 'belong_team_id', type: 'my-picker', load: loadTeams },
    { title: '处理人', dataIndex: 'duty_name', searchKey: 'duty_name', type: 'input', inputType: 'text', placeholder: '人名/简拼' },
    { title: '处理时间', dataIndex: 'finishDate', searchKey: 'finishDate', type: 'data', startK: 'finish_time_start', endK: 'finish_time_end' },
    { title: '接单时间', dataIndex: 'receive_time', searchKey: 'receive_time', type: 'data', startK: 'receive_time_start', endK: 'receive_time_end' },
    { title: '报修人', dataIndex: 'create_user_name', searchKey: 'create_user_name', type: 'input', inputType: 'text', placeholder: '人名/简拼' },
    { title: '报修时间', dataIndex: 'createDate', searchKey: 'createDate', type: 'data', startK: 'created_at_start', endK: 'created_at_end' },
    { title: '审核人', dataIndex: 'audit_user_name', searchKey: 'audit_user_name', type: 'input', inputType: 'text', placeholder: '人名/简拼' },
    { title: '审核时间', dataIndex: 'audit_time', searchKey: 'audit_time', type: 'data', startK: 'audit_time_start', endK: 'audit_time_end' },
    { title: '签字状态', dataIndex: 'is_sign', searchKey: 'is_sign', type: 'radio-button', value: 0, options },
    { title: 'workOrder.content', dataIndex: 'profile', searchKey: 'profile', type: 'input', inputType: 'text' },
  ].map(item => ({ default: true, ...item } as FilterItem))
}
