import type { DeviceItem, DeviceOrder, DeviceOrderCounts } from '../../src/types/device'
import { display } from '../../src/enums/display'
import { service } from '../../src/enums/service'
import type { Operation, Operations } from '../core/operation'
import { guarded } from '../core/operation'
import { rejectRequest } from '../core/requestError'
import type { Context } from '../core/context'
import { entity, getLog, writeLog } from '../core/entity'
import { addFieldDefinitions, readFieldValues } from '../core/extensionFields'
import { joinNames, nameOnly } from '../core/names'
import { filterRows, matchesName } from '../core/query'
import { getUsersWithPermission, notify } from '../core/notify'
import { formatDuration, secondsBetween } from '../core/time'
import { getImageUrl } from '../images/index'
import { isClosed, signatureLogType } from '../records/deviceOrders'
import type { StoredDeviceOrder } from '../records/deviceOrders'
import type { messageKinds } from '../records/messages'
import { device } from './devices'
import { getUserSummary } from './people'
import { describePart, toPart, updateStock } from './spareParts'

const { WAIT_RECEIVE, EXECUTING, WAIT_AUDIT, FINISH, PASS, REJECT, DISPATCH } = service.DEVICE_ORDER_STATUS
const { BLUE, RED, ORANGE, GREEN, CYAN, GRAY } = display.TAG_COLOR
const receiptModule = 'DEVICE_ORDER_FINISH_FORM'

/** Name, color and tag color by status. */
const statusDisplay: Record<DeviceOrder['status'], [name: string, color: string, tag: string]> = {
  [DISPATCH.v]: ['待派单', '#FF976A', ORANGE.v],
  [WAIT_RECEIVE.v]: ['待接单', '#FF976A', ORANGE.v],
  [EXECUTING.v]: ['处理中', '#1989FA', BLUE.v],
  [WAIT_AUDIT.v]: ['待审核', '#13A8A8', CYAN.v],
  [REJECT.v]: ['审核退回', '#EE0A24', RED.v],
  [FINISH.v]: ['已完成', '#00A578', GREEN.v],
  [PASS.v]: ['审核通过', '#00A578', GREEN.v],
}

/** Returns what the user may do with the order. All members of the assigned team count as handlers. */
function getAccess(row: StoredDeviceOrder, { user }: Context) {
  const isHandler = row.handler_ids.includes(user.id) || user.team_ids.includes(row.dispatch_team_id!)
  return { receiveAccessible: isHandler, transferAccessible: isHandler && !isClosed(row), is_allow_finish: row.receive_user_id === user.id }
}

/** Returns how long the order and the repair took, or have taken so far. */
function getDurations(row: DeviceOrder, { now }: Context) {
  const { created_at = '', receive_time, finish_time, audit_time } = row
  const total = secondsBetween(created_at, isClosed(row) ? audit_time || finish_time : now())
  return {
    total_use_second_time: total,
    total_use_time: formatDuration(total),
    repair_use_time: receive_time && formatDuration(secondsBetween(receive_time, finish_time || now())),
  }
}

function getMemberIds({ store }: Context, team_id: number | null) {
  return store.user.filter(({ team_ids }) => team_ids.includes(team_id!)).map(({ id }) => id)
}

/** Returns the IDs of the assigned users, or of all members of the assigned team. */
function getHandlerIds(context: Context, { handler_ids, dispatch_team_id }: StoredDeviceOrder) {
  return handler_ids.length ? handler_ids : getMemberIds(context, dispatch_team_id)
}

function notifyAboutOrder(
  context: Context,
  row: StoredDeviceOrder,
  userIds: (number | null)[],
  kind: keyof typeof messageKinds,
  title: string,
  content = row.profile,
) {
  const deviceNames = context.store.device
    .filter(({ id }) => row.device_order_relation_list.some(({ device_id }) => device_id === id))
    .map(({ name }) => name)
    .join('、')
  notify(context, userIds, {
    category: 'orders',
    kind,
    title,
    content: `${deviceNames}：${content}`,
    page: `/packagePlanDevice/deviceOrder/Detail?id=${row.id}`,
  })
}

const order = entity('device_order', {
  module: 'DEVICE_ORDER_FORM',
  search: ['code', 'device_order_relation_list.device.name', 'device_order_relation_list.device.code'],
  codePrefix: 'WX',
  firstLogEntry: '报修',
  permission: 'deviceOrder.view',
  /** Includes all users in the order's log, so that they still see an order that they have passed on. */
  owners: (row, context) => [
    row.create_user_id,
    ...getHandlerIds(context, row),
    ...context.store.log
      .filter(({ table, busi_id }) => table === 'device_order' && busi_id === row.id)
      .map(({ operator_id }) => operator_id),
  ],
  describe: (row, context) => {
    const { store } = context
    const devices = row.device_order_relation_list.map(({ device_id }) => ({
      device_id,
      device: {
        ...device.toResponse(context, store.device.find(({ id }) => id === device_id)!),
        show_device: context.getPermission('device.manage') ? 1 : 2,
      },
    }))
    const handlers = row.handler_ids.map(id => getUserSummary(store, id))
    const create_user = getUserSummary(store, row.create_user_id)
    const signatureState = row.finish_sign ? service.SIGN_TYPE.YES : service.SIGN_TYPE.NO
    const [status_name, status_color, status_tag_class] = statusDisplay[row.status]
    return {
      status_name,
      status_color,
      status_tag_class,
      ...getDurations(row, context),
      ...getAccess(row, context),
      belong_team: nameOnly(store.team.find(({ id }) => id === row.belong_team_id)),
      handlers,
      handler_user: handlers,
      handler_names: handlers.map(handler => handler?.real_name).join(','),
      department_path_names: store.team.find(({ id }) => id === row.dispatch_team_id)?.name ?? '',
      create_user,
      create_user_real_name: create_user?.real_name,
      audit_user: getUserSummary(store, row.audit_user_id),
      device_order_relation_list: devices,
      device_names: joinNames(devices.map(({ device }) => (device as { name?: string }).name)),
      finish_field_value_list: addFieldDefinitions(context, receiptModule, row.finish_field_value_list),
      goods_record: row.goods_record.map(line => describePart(context, line)),
      is_sign: signatureState.v,
      is_sign_name: signatureState.name,
      is_sign_tag_class: row.finish_sign ? GREEN.v : GRAY.v,
    }
  },
  detail: (row, { store }) => ({ log_list: getLog(store, 'device_order', row.id) }),
  filter: (row, params) => {
    // Conditions such as `device_code` apply to the devices of the order.
    const deviceConditions = Object.fromEntries(Object.entries(params).filter(([key]) => key.startsWith('device_')))
    return filterRows(row.device_order_relation_list, deviceConditions, []).length > 0
      && (!params.duty_name || row.handlers!.some(handler => matchesName(handler.real_name, params.duty_name)))
  },
  toStored: ({ code, belong_team_id, profile, device_items, inspection_record_id }, _, stored) => ({
    ...(!stored && {
      status: DISPATCH.v,
      is_need_audit: 1,
      handler_ids: [],
      dispatch_team_id: null,
      receive_user_id: null,
      receive_time: '',
      finish_time: '',
      audit_user_id: null,
      audit_time: '',
      audit_remark: '',
      finish_field_value_list: [],
      finish_sign: null,
      goods_record: [],
      inspection_record_id: inspection_record_id ?? null,
    }),
    code: code || stored?.code,
    belong_team_id,
    profile,
    device_order_relation_list: device_items.map(({ id }: DeviceItem) => ({ device_id: id })),
  }),
  afterSave: (_, context) => updateDeviceStatuses(context),
})

/** Sets the device statuses that the user has selected on the order form or the receipt. */
function updateDeviceStatuses({ store, params: { device_items = [] } }: Context) {
  for (const { id, device_status_id } of device_items as DeviceItem[])
    Object.assign(store.device.find(device => device.id === id) ?? {}, device_status_id && { device_status_id })
}

/** Assigns the order to users or to a team. One of the users or team members then has to accept it. */
function assignOrder(context: Context, row: StoredDeviceOrder, operationName: string, remark = '') {
  const { store, params: { belong_team_id, handler_ids, dispatch_team_id } } = context
  const handlers = [handler_ids || []].flat().map(Number)
  const team = store.team.find(({ id }) => id === Number(dispatch_team_id))
  if (!handlers.length && !team)
    rejectRequest('请选择处理人或处理团队')
  Object.assign(row, {
    status: WAIT_RECEIVE.v,
    belong_team_id: Number(belong_team_id) || row.belong_team_id,
    handler_ids: handlers,
    dispatch_team_id: team?.id ?? null,
    receive_user_id: null,
    receive_time: '',
    finish_time: '',
  })
  // In log entries, the app shows `$userName=…$` as the name of a user.
  const names = handlers.map(id => `$userName=${getUserSummary(store, id)?.real_name}$`).join('、')
  writeLog(context, 'device_order', row.id, operationName, `派给${names || team?.name}${remark && `，${remark}`}`)
  notifyAboutOrder(context, row, getHandlerIds(context, row), 'toDo', '新的维修工单')
}

interface StepConditions {
  /** Statuses in which the step is possible. Default: all. */
  statuses?: DeviceOrder['status'][]
  /** Key in the result of `getAccess` that has to be true, and the error message if it isn't. */
  requiredAccess?: [keyof ReturnType<typeof getAccess>, message: string]
}

/** Creates the operation for a step of a repair order. It rejects the request if a condition isn't met. */
function createStep({ statuses, requiredAccess }: StepConditions, run: (row: StoredDeviceOrder, context: Context) => void): Operation {
  return (context) => {
    const row = order.find(context) as StoredDeviceOrder
    if (statuses && !statuses.includes(row.status))
      rejectRequest('工单状态已改变，请刷新后再试')
    if (requiredAccess && !getAccess(row, context)[requiredAccess[0]])
      rejectRequest(requiredAccess[1])
    run(row, context)
    return {}
  }
}

function signOrder(context: Context, row: StoredDeviceOrder, finish_sign: string) {
  row.finish_sign = finish_sign
  writeLog(context, 'device_order', row.id, '客户签字', finish_sign, { busi_type: signatureLogType })
}

export const publicOperations: Operations = {
  // Sent by an external web page, on which customers sign without an account.
  '/device_order/remote_sign': (context) => {
    const row = context.store.device_order.find(({ id }) => id === Number(context.params.id)) ?? rejectRequest('工单不存在')
    if (row.finish_sign)
      rejectRequest('工单已签字')
    signOrder(context, row, context.params.finish_sign || getImageUrl('signature'))
    return {}
  },
}

export const operations: Operations = {
  '/device_order/list': context => context.getPermission('deviceOrder.view') ? order.list(context) : { data: [], count: 0 },
  '/device_order/detail': guarded('deviceOrder.view', order.detail),
  '/device_order/status_statistics': (context) => {
    const rows = order.select(context, { ...context.params, status: undefined })
    const count = ({ v }: { v: number }) => rows.filter(({ status }) => status === v).length
    const data: DeviceOrderCounts = {
      total: rows.length,
      dispatch: count(DISPATCH),
      wait_receive: count(WAIT_RECEIVE),
      executing: count(EXECUTING),
      wait_audit: count(WAIT_AUDIT),
      reject: count(REJECT),
      finish: count(FINISH),
    }
    return { data }
  },
  '/device_order/add': guarded('deviceOrder.add', async (context) => {
    const response = await order.add(context)
    const { handler_ids, dispatch_team_id } = context.params
    const row = context.store.device_order.at(-1)!
    if (handler_ids?.length || dispatch_team_id)
      assignOrder(context, row, '派单')
    else
      notifyAboutOrder(context, row, getUsersWithPermission(context, 'deviceOrder.dispatch'), 'toDo', '工单待派单')
    return response
  }),
  '/device_order/edit': guarded('deviceOrder.edit', order.edit),
  '/device_order/del': guarded('deviceOrder.del', order.del),

  '/device_order/order_dispatch': guarded(
    'deviceOrder.dispatch',
    createStep({ statuses: [DISPATCH.v] }, (row, context) => assignOrder(context, row, '派单')),
  ),
  '/device_order/order_transfer': createStep({ requiredAccess: ['transferAccessible', '只有处理人可以转派'] }, (row, context) => {
    const { transfer_reason } = context.params
    if (!transfer_reason?.trim())
      rejectRequest('请填写转派原因')
    assignOrder(context, row, '转派', transfer_reason)
  }),
  '/device_order/receive': guarded(
    'deviceOrder.repair',
    createStep({ statuses: [WAIT_RECEIVE.v], requiredAccess: ['receiveAccessible', '只有处理人可以接单'] }, (row, context) => {
      const { user, now } = context
      Object.assign(row, {
        status: EXECUTING.v,
        handler_ids: row.handler_ids.length ? row.handler_ids : [user.id],
        receive_user_id: user.id,
        receive_time: now(),
      })
      writeLog(context, 'device_order', row.id, '接单')
    }),
  ),
  '/device_order/finish': guarded(
    'deviceOrder.repair',
    createStep({ statuses: [EXECUTING.v, REJECT.v], requiredAccess: ['is_allow_finish', '只有处理人可以提交回执'] }, (row, context) => {
      const { params, now } = context
      const parts = (params.goods_list ?? []).map(toPart)
      updateStock(context, row.goods_record, parts)
      Object.assign(row, {
        status: row.is_need_audit === 1 ? WAIT_AUDIT.v : FINISH.v,
        finish_time: now(),
        finish_field_value_list: readFieldValues(context, receiptModule, params, row.finish_field_value_list),
        finish_sign: null,
        goods_record: parts,
      })
      updateDeviceStatuses(context)
      writeLog(context, 'device_order', row.id, '提交回执')
      if (params.finish_sign)
        signOrder(context, row, params.finish_sign)
      if (row.status === WAIT_AUDIT.v)
        notifyAboutOrder(context, row, getUsersWithPermission(context, 'deviceOrder.audit'), 'toAudit', '工单待验收', '维修已完成，请验收')
    }),
  ),
  '/device_order/audit': guarded('deviceOrder.audit', createStep({ statuses: [WAIT_AUDIT.v] }, (row, context) => {
    const { user, now, params: { status, audit_remark = '' } } = context
    const isPassed = Number(status) === PASS.v
    Object.assign(row, { status: isPassed ? FINISH.v : REJECT.v, audit_user_id: user.id, audit_time: now(), audit_remark })
    const decision = isPassed ? '审核通过' : '审核退回'
    writeLog(context, 'device_order', row.id, decision, audit_remark)
    notifyAboutOrder(context, row, [row.receive_user_id], isPassed ? 'reminder' : 'toDo', `工单${decision}`, audit_remark || decision)
  })),
}
