/*
 * Creates repair orders in every stage, together with the log entries that would have led there.
 * Each row of `orderRows` gives only the status, devices, handlers, team and fault.
 * `seedDeviceOrders` derives from the status which steps have been done, and these flags decide
 * both the fields of the order and its log entries, so the two always agree. The caller has to
 * pass in users that include every handler.
 */
import type { DeviceOrder } from '../../src/types/device'
import { service } from '../../src/enums/service'
import type { StoredLogEntry } from './log'
import { timeHoursAgo } from '../core/time'
import { getImageUrl } from '../images/index'
import { createOptionValue } from './fields'
import type { StoredUser } from './people'

const { WAIT_RECEIVE, EXECUTING, WAIT_AUDIT, FINISH, PASS, REJECT, DISPATCH } = service.DEVICE_ORDER_STATUS

/**
 * In the seeded orders at most one of the two fields is set: a team only if there are no handlers,
 * a receiver only if there is one.
 */
export interface StoredDeviceOrder extends DeviceOrder {
  /** Team whose members can accept the order. Null if it is assigned to individual users, or not yet assigned. */
  dispatch_team_id: number | null
  /** User who has accepted the order and has to submit the receipt. */
  receive_user_id: number | null
}

/**
 * A rejected order isn't closed, although it already has a receipt and an audit time.
 */
export const isClosed = ({ status }: DeviceOrder) => status === FINISH.v || status === PASS.v

/** `busi_type` of the log entries whose text is the URL of a customer's signature. */
export const signatureLogType = 4511

/** Orders without handlers are assigned to the whole team, or not assigned yet if their status is `DISPATCH`. */
const orderRows: [status: DeviceOrder['status'], deviceIds: number[], handlerIds: number[], teamId: number, fault: string][] = [
  [FINISH.v, [1], [6], 2, '主轴高速运转时有异响，端面跳动超过 0.03 毫米'],
  [PASS.v, [12], [7], 2, '冷却液从刀库下方渗出'],
  [WAIT_RECEIVE.v, [15], [1], 2, '无法启动，急停复位后仍报警 E-203'],
  [FINISH.v, [13], [6], 2, '砂轮电机运行二十分钟后过热停机'],
  [WAIT_AUDIT.v, [4], [6], 2, '滑块下行时左右不同步，折出的边有 1 毫米误差'],
  [EXECUTING.v, [16], [1], 2, '焊枪送丝不畅，焊缝断续'],
  [REJECT.v, [7], [7], 2, '喷枪堵塞，涂层厚薄不均'],
  [DISPATCH.v, [8], [], 2, '维保时发现排气温度偏高，油位偏低'],
  [WAIT_RECEIVE.v, [19], [], 3, '起升制动打滑，重物有下沉'],
  [EXECUTING.v, [10], [15], 3, '测头接触工件后无响应'],
  [FINISH.v, [21, 22], [8], 3, '两台设备的防护门联锁失灵'],
  [FINISH.v, [14], [11], 4, '后挡料定位不准'],
  [DISPATCH.v, [5], [], 2, '切割断面挂渣，更换喷嘴后仍未改善'],
  [WAIT_AUDIT.v, [2], [1, 6], 2, '换刀时卡刀，报警 ATC-07'],
  [FINISH.v, [18], [6], 2, '加载后压力上不去'],
  [WAIT_RECEIVE.v, [11, 12, 13], [], 2, '车间跳闸后三台设备无法联机，现场已断电复位两次，网关指示灯仍为红色，当班的订单今天必须交付，请尽快安排人员到场'],
  [EXECUTING.v, [23], [7], 2, '工作台换向冲击大'],
  [FINISH.v, [9], [8], 3, '小车行走有卡顿'],
  [REJECT.v, [3], [1], 2, '磨削表面有振纹'],
  [WAIT_RECEIVE.v, [17], [15], 3, '传送链条打滑'],
  [DISPATCH.v, [26], [], 2, '机器人回零后偏移'],
  [WAIT_AUDIT.v, [29], [15], 3, '遥控器按键失灵'],
  [EXECUTING.v, [1], [1], 2, '卡盘夹紧力不足'],
  [WAIT_RECEIVE.v, [30], [5, 6], 2, '测量软件打开后闪退'],
]

const reporterIds = [21, 24, 1]

/** Creates the repair orders and their log. */
export function seedDeviceOrders(users: StoredUser[]) {
  const log: StoredLogEntry[] = []
  // Throws if an ID isn't among `users`. Several names are joined into one text, as for order 14
  // with users 1 and 6.
  const getNames = (ids: number[]) => ids.map(id => `$userName=${users.find(user => user.id === id)!.real_name}$`).join('、')

  const device_order = orderRows.map(([status, deviceIds, handler_ids, team_id, profile], index): StoredDeviceOrder => {
    const id = index + 1
    // Orders are 26 hours apart, and the last one is 6 hours old. The latest step comes 5 hours
    // after creation, so no time is in the future, and each order's steps end before the next
    // order is created. The log is therefore in chronological order.
    const ageInHours = (orderRows.length - id) * 26 + 6
    // Each flag builds on the one before, so a later step can't be done without the earlier ones.
    // Any status not excluded here counts as having a receipt, which a new status would have to
    // take into account.
    const isAssigned = status !== DISPATCH.v
    const isAccepted = isAssigned && status !== WAIT_RECEIVE.v
    const hasReceipt = isAccepted && status !== EXECUTING.v
    // Finished orders at odd indexes, such as order 4, needed no audit and get no audit entry. All
    // other orders need one.
    const needsAudit = status !== FINISH.v || index % 2 === 0
    const isAudited = hasReceipt && status !== WAIT_AUDIT.v && needsAudit
    // Applies to orders 1, 4, 7 and 19. The same URL goes into `finish_sign` and the log.
    const signature = hasReceipt && status !== WAIT_AUDIT.v && index % 3 === 0 ? getImageUrl('signature') : null
    const reporterId = reporterIds[index % reporterIds.length]
    const [created_at, dispatchTime, receiveTime, finishTime, auditTime] = [0, 0.5, 1, 3.5, 5]
      .map(hours => timeHoursAgo(ageInHours - hours))

    // Adds the entry only if the step has been done. The arguments are evaluated in any case, so
    // `handler_ids[0]` may be undefined for steps that are skipped.
    const addLogEntry = (
      isDone: boolean,
      created_at: string,
      operation_name: string,
      operator_id: number,
      content = '',
      busi_type?: number,
    ) =>
      isDone && log.push({ table: 'device_order', busi_id: id, created_at, operation_name, content, busi_type, operator_id })
    addLogEntry(true, created_at, '报修', reporterId, profile)
    addLogEntry(isAssigned, dispatchTime, '派单', 5, handler_ids.length ? `派给${getNames(handler_ids)}` : '派给团队')
    // The first handler accepts the order and submits the receipt, so a row with an accepted
    // status needs at least one handler.
    addLogEntry(isAccepted, receiveTime, '接单', handler_ids[0])
    addLogEntry(hasReceipt, finishTime, '提交回执', handler_ids[0])
    addLogEntry(Boolean(signature), finishTime, '客户签字', 0, signature ?? '', signatureLogType)
    addLogEntry(isAudited, auditTime, '审核', 5, status === REJECT.v ? '请补充更换零件的照片' : '审核通过')

    return {
      id,
      enterprise_id: 1,
      code: `WX${String(id).padStart(6, '0')}`,
      status,
      is_need_audit: needsAudit ? 1 : 2,
      belong_team_id: team_id,
      dispatch_team_id: isAssigned && !handler_ids.length ? team_id : null,
      handler_ids,
      receive_user_id: isAccepted ? handler_ids[0] : null,
      create_user_id: reporterId,
      created_at,
      receive_time: isAccepted ? receiveTime : '',
      finish_time: hasReceipt ? finishTime : '',
      audit_user_id: isAudited ? 5 : null,
      audit_time: isAudited ? auditTime : '',
      audit_remark: status === REJECT.v ? '请补充更换零件的照片' : '',
      profile,
      fieldValueList: [createOptionValue(17, index % 3 + 1)],
      device_order_relation_list: deviceIds.map(device_id => ({ device_id })),
      // The fault of device 8 was found during its maintenance.
      inspection_record_id: deviceIds[0] === 8 ? 1 : null,
      finish_field_value_list: hasReceipt ? [createOptionValue(18, index % 4 + 1)] : [],
      finish_sign: signature,
      // Drive belts and filters from the first warehouse.
      goods_record: hasReceipt && index % 5 !== 3
        ? [
            { id: id * 10, stock_id: 311, number: 1, sale_price: 135 },
            { id: id * 10 + 1, stock_id: 341, number: index % 3 + 0.5, sale_price: 86 },
          ]
        : [],
      del: 2,
    }
  })

  return { device_order, log }
}
