import { expect, it } from 'vitest'
import type { FieldDefinition } from '@/types/common'
import type { Device } from '@/types/device'
import type { PartPickRow } from '../part/partLines'
import { checkOrder, dispatchTarget, getDefaultTargetId } from './orderForm'
import { checkReceipt, toReceiptRequest } from './receiptForm'

const causeField = { name: 'e___1', label: '故障原因', type: 'text_ipt', must_fill: 1 } as FieldDefinition

const device = (team_id?: number) => ({ id: 1, resp_user: team_id ? { team_id } : null }) as Device
const order = { belong_team_id: 2, device_items: [{ id: 1 }], profile: '漏油', e___1: '磨损' }

it.each<[string, object, Device[], number | undefined, string | undefined]>([
  ['missing team', { belong_team_id: null, device_items: [] }, [], undefined, '请选择团队'],
  ['missing device', { device_items: [] }, [], dispatchTarget.users, '请选择设备'],
  ['missing handlers', { handler_ids: [] }, [], dispatchTarget.users, '请选择处理人'],
  ['missing handling team', {}, [], dispatchTarget.team, '请选择处理团队'],
  ['devices of several teams', { profile: '' }, [device(2), device(4)], undefined, '一个维修工单中不能同时存在多个团队的设备'],
  ['blank fault description', { profile: ' ' }, [device(2), device(2)], undefined, '请填写故障描述'],
  ['fault description that is too long', { profile: '长'.repeat(256) }, [], undefined, '故障描述最多可以输入 255 个字符'],
  ['missing extension field', { e___1: '' }, [], undefined, '请填写故障原因'],
  ['no handlers, because the order is assigned later', {}, [device(), device()], dispatchTarget.nobody, undefined],
])('validates an order: %s', (_, entered, devices, dispatch, message) => {
  expect(checkOrder({ ...order, ...entered }, [causeField], devices, dispatch)?.msg).toBe(message)
})

it.each([
  ['the order\'s team', 2, [4, 2], 2],
  ['the first selectable team if the user can\'t select the order\'s team', 2, [4, 3], 4],
  ['the order\'s team if no team can be selected', 2, [], 2],
])('assigns a new order to %s', (_, teamId, selectableIds, targetId) => {
  expect(getDefaultTargetId(teamId, selectableIds.map(id => ({ id, name: '' })))).toBe(targetId)
})

function line(name: string, count: number) {
  return ({ id: 9, stock_id: 311, resultId: 311, count, goods: { name, selling_money: 120 } }) as PartPickRow
}

it.each<[string, object, string | undefined]>([
  ['missing extension field', { e___1: '' }, '故障原因不能为空'],
  ['parts with quantity 0, of which the last one is reported', { goods_record: [line('皮带', 0), line('滤芯', 0), line('刀柄', 1)] }, '备件滤芯的数量必须大于0.01'],
  ['no parts', { goods_record: [] }, undefined],
])('validates a receipt: %s', (_, entered, message) => {
  expect(checkReceipt({ e___1: '磨损', goods_record: [], ...entered }, [causeField])?.msg).toBe(message)
})

it('submits the stock IDs of the parts, and the signature if there is one', () => {
  const receipt = { e___1: '磨损', goods_record: [line('皮带', 1.5)] }
  const sent = { e___1: '磨损', goods_list: [{ stock_id: 311, number: 1.5, sale_price: 120 }] }
  expect(toReceiptRequest({ ...receipt, finish_sign: [] })).toEqual({ ...sent, finish_sign: null })
  expect(toReceiptRequest({ ...receipt, finish_sign: [{ full_url: 'a.png' }] })).toEqual({ ...sent, finish_sign: 'a.png' })
})
