import { column } from '@/components/card/column'
import { deviceOrderTeamSelect } from '@/api/dropdown'
import { dateRange, input, picker, radio, treeNode } from '@/components/filterPanel/items'
import { defaultFieldNames } from '@/components/picker/cascade'
import type { ListTab } from '@/components/pages/tabs'
import { joinNames } from '@/components/workChat/names'
import { Enums } from '@/enums'
import type { DeviceOrder } from '@/types/device'
import { fromNowWithinYear } from '@/utils/relativeTime'
import { splitNamesIntoLines } from '@/utils/text'
import { createOptionsLoader } from '../filterOptions'
import { createTeamFilter } from '../inspection/filter'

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

export const cardConfig = [
  column('device.name&&名称', 'device_names', 'local'),
  column('处理人', 'handler_user', 'userArr'),
  column('团队', 'belong_team.name', 'txt', false, { cardIndex: 'belong_team_id' }),
  column('维修总用时', 'repair_use_time', 'txt'),
  column('工单总用时', 'total_use_time', 'txt'),
  column('接单时间', 'receive_time', 'dateTime', false),
  column('处理时间', 'finish_time', 'dateTime', false),
  column('故障描述', 'profile', 'txt'),
  column('报修人', 'create_user_real_name', 'txt', false, { cardIndex: 'create_user' }),
  column('报修时间', 'created_at', 'dateTime', false),
  column('审核人', 'audit_user', 'user', false),
  column('审核时间', 'audit_time', 'dateTime', false),
  column('签字状态', 'is_sign', 'enums_tag', false, {
    cardIndex: 'is_sign_name',
    enumsIndex: 'SIGN_TYPE',
    colorIndex: 'is_sign_tag_class',
  }),
]

/** Formats the values that the cards show. */
export function toCards(orders: DeviceOrder[]): DeviceOrder[] {
  return orders.map((order) => {
    const { created_at, device_names, handlers, department_path_names } = order
    return {
      ...order,
      created_at: fromNowWithinYear(created_at),
      // Without handlers, shows the team to which the order is assigned.
      handler_user: joinNames(handlers) ? handlers : [{ real_name: department_path_names, isTxt: true }],
      device_names: splitNamesIntoLines(device_names),
    }
  })
}

export function createFilter() {
  const { YES, NO } = Enums.SIGN_TYPE
  return [
    picker('device.name&&produce_line.name', 'device_produce_line_id', createOptionsLoader('craft_produce_line'), {
      searchKey: 'produce_line_id',
    }),
    treeNode('device.name&&类别', 'device_category_id', createOptionsLoader('device_type'), {
      searchKey: 'category_id',
      categoryFieldNames: defaultFieldNames,
    }),
    treeNode('device.name&&workshop.name', 'device_workshop_id', createOptionsLoader('category_workshop'), { searchKey: 'workshop' }),
    input('工单编号', 'code'),
    input('device.name&&名称', 'device_name'),
    input('device.name&&编号', 'device_code'),
    createTeamFilter(deviceOrderTeamSelect),
    input('处理人', 'duty_name', '人名/简拼'),
    dateRange('处理时间', 'finish_time', { savedAs: 'finishDate' }),
    dateRange('接单时间', 'receive_time'),
    input('报修人', 'create_user_name', '人名/简拼'),
    dateRange('报修时间', 'created_at', { savedAs: 'createDate' }),
    input('审核人', 'audit_user_name', '人名/简拼'),
    dateRange('审核时间', 'audit_time'),
    radio('签字状态', 'is_sign', [YES.name, NO.name]),
    input('workOrder.content', 'profile'),
  ]
}
