import { expect, it } from 'vitest'
import type { DeviceOrder } from '@/types/device'
import { canInviteToSign, getNextStep, getOrderTabs, getProgress, getTotalTime } from './order'
import type { OrderTab } from './order'

const order = (changes: Partial<DeviceOrder>) => ({ status: 1, is_need_audit: 1, ...changes }) as DeviceOrder
const allow = (...permissions: string[]) => (permission: string) => permissions.includes(permission)
const allowAll = () => true

it.each<[string, Partial<DeviceOrder>, OrderTab, Partial<ReturnType<typeof getNextStep>>]>([
  ['offers to assign an unassigned order', { status: 7 }, 'message', { title: '派单', page: 'DeviceTransfer' }],
  ['lets a handler accept the order', { status: 1, receiveAccessible: true }, 'message', { title: '接单' }],
  ['shows other users that only a handler can accept it', { status: 1 }, 'message', { title: '接单', disabledReason: '只有处理人可以接单' }],
  ['lets the handler submit the receipt', { status: 2, is_allow_finish: true }, 'message', { title: '提交回执', page: 'Finish' }],
  ['shows other users that only the handler can submit the receipt', { status: 2, receiveAccessible: true }, 'message', { title: '提交回执', page: 'Finish', disabledReason: '只有处理人可以提交回执' }],
  ['offers to review a submitted receipt', { status: 3 }, 'message', { title: '审核', page: 'AuditDetail' }],
  ['offers no review if none is required', { status: 3, is_need_audit: 2 }, 'message', undefined],
  ['offers the review only on the first tab', { status: 3 }, 'finish', undefined],
  ['offers to edit a rejected receipt on the receipt tab', { status: 6, is_allow_finish: true }, 'finish', { title: '修改回执', page: 'Finish' }],
  ['offers to edit a rejected receipt on no other tab', { status: 6, is_allow_finish: true }, 'message', undefined],
  ['offers nothing for a finished order', { status: 4 }, 'message', undefined],
  ['offers nothing for an approved order', { status: 5 }, 'finish', undefined],
])('%s', (_, changes, tab, step) => {
  expect(getNextStep(order(changes), tab, allowAll)).toEqual(step)
  expect(getNextStep(order(changes), tab, allow())).toBeUndefined()
})

it('requires the permission of each step', () => {
  expect(getNextStep(order({ status: 7 }), 'message', allow('deviceOrder.repair', 'deviceOrder.audit'))).toBeUndefined()
  expect(getNextStep(order({ status: 3 }), 'message', allow('deviceOrder.repair', 'deviceOrder.dispatch'))).toBeUndefined()
  expect(getNextStep(order({ status: 2 }), 'message', allow('deviceOrder.dispatch', 'deviceOrder.audit'))).toBeUndefined()
})

it('shows the tabs for abnormal items and the receipt only if the order has them', () => {
  const getTabKeys = (changes: Partial<DeviceOrder>) => getOrderTabs(order(changes)).map(({ key }) => key)
  expect(getTabKeys({ status: 7, inspection_record_id: 3 })).toEqual(['message', 'inspection'])
  expect([1, 2, 3, 4, 5, 6, 7].filter(status => getTabKeys({ status: status as DeviceOrder['status'] }).includes('finish')))
    .toEqual([3, 4, 5, 6])
})

it('allows a remote signature while the review is pending, or at any time if none is required', () => {
  const getInvitableStatuses = (changes: Partial<DeviceOrder>) =>
    [3, 4, 5, 6].filter(status => canInviteToSign(order({ status: status as DeviceOrder['status'], ...changes })))
  expect(getInvitableStatuses({ is_need_audit: 1 })).toEqual([3])
  expect(getInvitableStatuses({ is_need_audit: 2 })).toEqual([3, 4, 5, 6])
  expect(getInvitableStatuses({ is_need_audit: 2, finish_sign: 'a.png' })).toEqual([])
})

it('marks the current step of the progress bar', () => {
  const getCurrentSteps = (is_need_audit: 1 | 2) =>
    [0, 1, 2, 3, 4, 5, 6, 7].map(status => getProgress(order({ status: status as DeviceOrder['status'], is_need_audit })).current)
  expect(getCurrentSteps(1)).toEqual([0, 0, 1, 2, 3, -1, 2, -1])
  expect(getCurrentSteps(2).slice(0, 6)).toEqual([0, 0, 1, -1, 2, -1])
  expect(getProgress(order({ status: 6 }))).toEqual({ steps: ['待接单', '处理中', '审核退回', '已完成'], current: 2, isRejected: true })
  expect(getProgress(order({ status: 4, is_need_audit: 2 })).steps).toEqual(['待接单', '处理中', '已完成'])
})

it.each<[string, Partial<DeviceOrder>, number, string]>([
  ['one minute', { status: 2, total_use_second_time: 59 }, 1, '1分'],
  ['one day', { status: 2, total_use_second_time: 86399 }, 1, '1天'],
  ['several units', { status: 7, total_use_second_time: 3 * 86400 + 309 }, 0, '3天5分9秒'],
  ['nothing while the order waits to be accepted', { status: 1, total_use_second_time: 59 }, 1, ''],
  ['the stored time of a finished order', { status: 4, total_use_second_time: 59, total_use_time: '2小时' }, 9, '2小时'],
  ['the stored time of an approved order', { status: 5, total_use_time: '2小时' }, 9, '2小时'],
])('returns the total time of an order: %s', (_, changes, secondsSinceLoad, text) => {
  expect(getTotalTime(order(changes), secondsSinceLoad)).toBe(text)
})
