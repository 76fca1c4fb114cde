import { Enums } from '@/enums'
import { $auth } from '@/state/permissions'
import type { DeviceOrder } from '@/types/device'

const { WAIT_RECEIVE, EXECUTING, WAIT_AUDIT, FINISH, PASS, REJECT, DISPATCH } = Enums.DEVICE_ORDER_STATUS

export const needsAudit = ({ is_need_audit }: DeviceOrder) => is_need_audit === Enums.BOOL.YES.v

export type OrderTab = 'message' | 'inspection' | 'finish'

/** Statuses of orders that have a receipt. */
const receiptStatuses: number[] = [WAIT_AUDIT.v, FINISH.v, PASS.v, REJECT.v]

export function getOrderTabs({ status, inspection_record_id }: DeviceOrder): { key: OrderTab, title: string }[] {
  return [
    { key: 'message', title: '详细信息' },
    ...inspection_record_id ? [{ key: 'inspection' as const, title: '维保异常项' }] : [],
    ...receiptStatuses.includes(status) ? [{ key: 'finish' as const, title: '回执信息' }] : [],
  ]
}

interface Step {
  title: string
  tab: OrderTab
  permission: string
  /** Page in this folder on which the user completes the step. Default: a confirmation dialog. */
  page?: string
  /** Key in the order that has to be true, and the message to show if it isn't. */
  requiredFlag?: ['receiveAccessible' | 'is_allow_finish', disabledReason: string]
  /** Whether the order needs this step. Default: true. */
  isNeeded?: (order: DeviceOrder) => boolean
}

const receiptStep = {
  permission: 'deviceOrder.repair',
  page: 'Finish',
  requiredFlag: ['is_allow_finish', '只有处理人可以提交回执'],
} satisfies Partial<Step>

/** Next step of an order by its status. */
const steps: Record<DeviceOrder['status'], Step | undefined> = {
  [DISPATCH.v]: { title: '派单', tab: 'message', permission: 'deviceOrder.dispatch', page: 'DeviceTransfer' },
  [WAIT_RECEIVE.v]: { title: '接单', tab: 'message', permission: 'deviceOrder.repair', requiredFlag: ['receiveAccessible', '只有处理人可以接单'] },
  [EXECUTING.v]: { title: '提交回执', tab: 'message', ...receiptStep },
  [WAIT_AUDIT.v]: { title: '审核', tab: 'message', permission: 'deviceOrder.audit', page: 'AuditDetail', isNeeded: needsAudit },
  [REJECT.v]: { title: '修改回执', tab: 'finish', ...receiptStep },
  [FINISH.v]: undefined,
  [PASS.v]: undefined,
}

/**
 * Returns the next step of the order, if it belongs to this tab and the user has the permission. `disabledReason`
 * is set if only another user can do it.
 */
export function getNextStep(order: DeviceOrder, tab: OrderTab, hasPermission: (permission: string) => boolean = $auth) {
  const step = steps[order.status]
  if (step?.tab !== tab || !hasPermission(step.permission) || !(step.isNeeded?.(order) ?? true))
    return
  const { title, page, requiredFlag } = step
  return { title, page, disabledReason: requiredFlag && !order[requiredFlag[0]] ? requiredFlag[1] : undefined }
}

/** Whether the customer can be invited to sign on their own phone. */
export const canInviteToSign = (order: DeviceOrder) => !order.finish_sign && (!needsAudit(order) || order.status === WAIT_AUDIT.v)

/** Returns the steps of the progress bar and the index of the current one, or -1 if the status isn't one of them. */
export function getProgress(order: DeviceOrder) {
  const isRejected = order.status === REJECT.v
  const statuses = [WAIT_RECEIVE, EXECUTING, ...needsAudit(order) ? [isRejected ? REJECT : WAIT_AUDIT] : [], FINISH]
  const currentIndex = order.status ? statuses.findIndex(({ v }) => v === order.status) : 0
  return { steps: statuses.map(({ NAME }) => NAME), current: currentIndex, isRejected }
}

const units: [seconds: number, name: string][] = [[86400, '天'], [3600, '时'], [60, '分'], [1, '秒']]

function formatDuration(seconds: number) {
  let rest = seconds
  return units.map(([size, name]) => {
    const number = Math.floor(rest / size)
    rest %= size
    return number ? number + name : ''
  }).join('')
}

/**
 * Returns the total time that an order has taken. If it isn't finished, adds the seconds since it was loaded. Empty
 * while the order waits to be accepted.
 */
export function getTotalTime({ status, total_use_time, total_use_second_time = 0 }: DeviceOrder, secondsSinceLoad: number) {
  if (status === FINISH.v || status === PASS.v)
    return total_use_time ?? ''
  return status === WAIT_RECEIVE.v ? '' : formatDuration(total_use_second_time + secondsSinceLoad)
}
