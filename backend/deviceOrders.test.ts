/*
 * Tests repair orders from report to acceptance, along with the messages, filters and QR codes of
 * devices. An order is created with `add` and then moves through dispatch, `receive`, `finish` and
 * `audit`; the order of the calls matters, because a step is refused if the status doesn't fit.
 * `createStepRunner` binds a user and an order, so that the tests can switch between people. Each
 * test starts with fresh records.
 */
import { beforeEach, expect, it } from 'vitest'
import { crm } from '../src/enums/crm'
import { service } from '../src/enums/service'
import type { Store } from './records'
import { freshRecords } from './testing'

/**
 * `REJECT.v` is used both as the decision sent to `audit` and as the status that the order has
 * afterwards. `PASS.v` is only sent; the order then has the status `FINISH.v`.
 */
const { WAIT_RECEIVE, EXECUTING, WAIT_AUDIT, FINISH, PASS, REJECT } = service.DEVICE_ORDER_STATUS

const users = { administrator: 1, technician: 15 }
let store: Store
let ask: ReturnType<typeof freshRecords>['ask']

beforeEach(() => {
  ({ store, ask } = freshRecords())
})

const askAs = (user: keyof typeof users, path: string, params?: object) => ask(path, params, users[user])

/**
 * Returns a function that sends one step for this order as this user. Entries in `params` come
 * after `id`, so they could override it.
 */
function createStepRunner(user: keyof typeof users, id: number) {
  return (step: string, params: object = {}) => askAs(user, `/device_order/${step}`, { id, ...params })
}

/**
 * The request passes the status of waiting orders, but the answer is used for the other statuses
 * too: the first test reads `total` and `finish` from it.
 */
async function getCounts() {
  return (await askAs('administrator', '/device_order/status_statistics', {
    del: 2,
    search_value: {},
    status: WAIT_RECEIVE.v,
    pageNo: 1,
  })).data
}

it('completes a repair order whose receipt was rejected once', async () => {
  const before = await getCounts()
  // Keeps a reference to the live record, so that `stock.stock_num` shows the current stock at the
  // end. The number itself has to be saved separately.
  const stock = store.goods_stock.find(({ id }) => id === 311)!
  const stockBefore = stock.stock_num
  const { data: { id } } = await askAs('administrator', '/device_order/add', {
    id: '',
    code: '',
    belong_team_id: 2,
    profile: '漏油',
    device_items: [{ id: 1, device_status_id: 3 }, { id: 2, device_status_id: 1 }],
    handler_ids: [1],
    e___17: 2,
  })
  const runStep = createStepRunner('administrator', id)
  const getOrder = async () => (await runStep('detail')).data
  // `toMatchObject` compares the length of arrays, so `{}` stands for a second device whose
  // details don't matter. The names are joined with a backslash and the letter n, not with a line
  // break.
  expect(await getOrder()).toMatchObject({
    code: expect.stringMatching(/^WX/),
    status: WAIT_RECEIVE.v,
    receiveAccessible: true,
    is_allow_finish: false,
    device_names: '1 号数控车床\\n1 号立式加工中心',
    device_order_relation_list: [{ device: { device_status: { name: '维修中' }, show_device: 1 } }, {}],
    fieldValueList: [{ field_name: 'e___17', the_value: '紧急' }],
  })

  await runStep('receive')
  // Used for both submissions. Device 1 was reported with status 3 and returns with status 1,
  // which the detail shows as a change from 维修中 to 运行中.
  const receipt = {
    device_items: [{ id: 1, device_status_id: 1 }],
    e___18: 1,
    goods_list: [{ stock_id: 311, number: 0.1, sale_price: 3 }, { stock_id: 341, number: 2, sale_price: 86 }],
  }
  await runStep('finish', { ...receipt, finish_sign: 'signature.png' })
  // 0.1 × 3 is 0.30000000000000004 in floating point, so the exact 0.3 expected here requires a
  // rounded total.
  expect(await getOrder()).toMatchObject({
    status: WAIT_AUDIT.v,
    is_sign_name: '已签字',
    goods_record: [{ total_money: 0.3, goods_name: '主轴皮带', out_ware_name: '苏州总仓' }, {}],
  })
  await runStep('audit', { status: REJECT.v, audit_remark: '缺照片' })
  // A rejected order can be finished again without another `receive`.
  expect(await getOrder()).toMatchObject({ status: REJECT.v, status_name: '审核退回', is_allow_finish: true })
  // Submits the same parts again, this time without a signature. The final order must have no
  // signature, although the rejected receipt had one.
  await runStep('finish', { ...receipt, finish_sign: null })
  await runStep('audit', { status: PASS.v })

  const finishedOrder = await getOrder()
  expect(finishedOrder).toMatchObject({
    status: FINISH.v,
    finish_sign: null,
    transferAccessible: false,
    device_order_relation_list: [{ device: { device_status: { name: '运行中' } } }, {}],
  })
  // The log is returned with the newest entry first; `reverse` puts it in order of time. The
  // customer's signature appears once, because only the first receipt had one.
  expect(finishedOrder.log_list.map(({ operation_name }: { operation_name: string }) => operation_name).reverse())
    .toEqual(['报修', '派单', '接单', '提交回执', '客户签字', '审核退回', '提交回执', '审核通过'])
  // The part was listed on two receipts but may be deducted only once. The comparison is
  // approximate because decimal fractions aren't exact.
  expect(stock.stock_num).toBeCloseTo(stockBefore - 0.1)
  // Only the total and the finished orders may grow by one. The other counts must be back at their
  // old values after the order has passed through them.
  expect(await getCounts()).toEqual({ ...before, total: before.total + 1, finish: before.finish + 1 })
})

it('lets only the assigned users accept and finish a repair order', async () => {
  // Creates the order without handlers, so it can't be accepted until it is dispatched.
  const { data: { id } } = await askAs('administrator', '/device_order/add', {
    belong_team_id: 2,
    profile: '异响',
    device_items: [{ id: 3 }],
  })
  const [administrator, technician] = [createStepRunner('administrator', id), createStepRunner('technician', id)]
  const createError = (msg: string) => ({ success: false, msg })
  expect(await administrator('receive')).toMatchObject(createError('工单状态已改变，请刷新后再试'))
  expect(await technician('order_dispatch', { dispatch_team_id: 3 })).toMatchObject(createError('您没有此操作的权限'))
  // Assigns the order to a team without naming a person. The technician may then accept it, but
  // the administrator who dispatched it may not.
  await administrator('order_dispatch', { belong_team_id: 3, handler_ids: '', dispatch_team_id: 3 })
  expect(await administrator('receive')).toMatchObject(createError('只有处理人可以接单'))
  expect((await technician('detail')).data).toMatchObject({
    receiveAccessible: true,
    transferAccessible: true,
    handler_names: '',
    department_path_names: '华南服务组',
    device_order_relation_list: [{ device: { show_device: 2 } }],
  })

  // A reason that consists only of a space counts as missing.
  expect(await technician('order_transfer', { handler_ids: [15], transfer_reason: ' ' })).toMatchObject(createError('请填写转派原因'))
  // The technician transfers the order to himself, which turns the assignment to the team into one
  // to a person.
  await technician('order_transfer', { handler_ids: [15], dispatch_team_id: '', transfer_reason: '我来' })
  await technician('receive')
  expect(await administrator('finish')).toMatchObject(createError('只有处理人可以提交回执'))
  // The refused receipt must leave the order as it is, because the next `finish` has to succeed.
  expect(await technician('finish', { goods_list: [{ stock_id: 311, number: 9999 }] })).toMatchObject(createError('备件[主轴皮带]库存不足'))
  await technician('finish')

  expect(await ask('/device_order/remote_sign', { id, token: '' })).toMatchObject({ success: true })
  const { data } = await technician('detail')
  // The six log entries, newest first, are signature, receipt, acceptance, transfer, dispatch and
  // report. The transfer marks the name as `$userName=…$`, a form in which `replaceWecomNames` can
  // find it.
  expect(data).toMatchObject({
    status: WAIT_AUDIT.v,
    finish_sign: expect.stringContaining('signature'),
    log_list: [{ busi_type: 4511, content: data.finish_sign }, {}, {}, { content: '派给$userName=罗永强$，我来' }, {}, {}],
  })
})

it('notifies users about new tasks and about decisions on their work', async () => {
  const [salesman, colleague] = [3, 16]
  // Gives undefined for a user without messages, which is how the test checks that nobody else was
  // notified.
  const getLatestMessage = async (userId: number) =>
    (await ask('/msg/msg_user_list', { pageNo: 1, pageSize: 1 }, userId)).data[0]?.msg_list[0]
  const { data: { id } } = await askAs('administrator', '/device_order/add', {
    belong_team_id: 3,
    profile: '异响',
    device_items: [{ id: 3 }],
    dispatch_team_id: 3,
  })
  // The part that the messages about this order have in common: the link to its page and the
  // unread state.
  const orderMessage = { miniapp_url: `/packagePlanDevice/deviceOrder/Detail?id=${id}`, has_read: 2 }
  expect(await getLatestMessage(users.technician))
    .toMatchObject({ ...orderMessage, msg: { title: '新的维修工单', content: '1 号平面磨床：异响' } })
  // The order was dispatched to a team, so the colleague gets the message as well, while the
  // salesman gets none.
  expect([await getLatestMessage(colleague), await getLatestMessage(salesman)]).toMatchObject([orderMessage, undefined])

  await askAs('technician', '/device_order/receive', { id })
  await askAs('technician', '/device_order/finish', { id })
  // The administrator reported the order and is told when it waits for acceptance.
  expect(await getLatestMessage(users.administrator)).toMatchObject({ ...orderMessage, msg: { title: '工单待验收' } })
  await askAs('administrator', '/device_order/audit', { id, status: REJECT.v, audit_remark: '缺照片' })
  expect(await getLatestMessage(users.technician))
    .toMatchObject({ ...orderMessage, msg: { title: '工单审核退回', content: '1 号平面磨床：缺照片' } })

  const contract = (await ask(
    '/customer_contract/add',
    { customer_id: 3, status: crm.CONTRACT_STATUS.WAIT.v, item_list: [] },
    salesman,
  )).data
  expect(await getLatestMessage(users.administrator))
    .toMatchObject({ msg: { title: '合同待审核' }, miniapp_url: `/packageCRM/contract/Detail?id=${contract.id}` })
  await askAs('administrator', '/customer_contract/audit', {
    id: contract.id,
    status: crm.CONTRACT_STATUS.REJECT.v,
    audit_remark: '交期太短',
  })
  // The decision goes back to the salesman who added the contract, with the remark after the
  // result.
  expect(await getLatestMessage(salesman)).toMatchObject({ msg: { title: '合同已审核', content: '退回：交期太短' } })
})

// Each row has a filter and the IDs it must return, in this order, with the higher ID first. The
// filters include a code in lower case, part of a device name and a person's pinyin initials.
it.each([
  [{ keyword: 'sb0015' }, [3]],
  [{ device_name: '激光', device_category_id: 20 }, [13, 3]],
  [{ device_id: 1 }, [23, 1]],
  [{ duty_name: 'lyq', status: EXECUTING.v }, [10]],
  [{ audit_user_name: '郑国栋', status: REJECT.v }, [19, 7]],
])('filters repair orders by %j', async (condition, ids) => {
  const { data, count } = await askAs('administrator', '/device_order/list', { pageNo: 1, pageSize: 15, del: 2, ...condition })
  // The expected results fit on one page, so `count` must equal the number of returned rows.
  expect([data.map(({ id }: { id: number }) => id), count]).toEqual([ids, ids.length])
})

it('binds a QR code to only one device of the same enterprise', async () => {
  // Returns only the message, which is undefined if the binding succeeded.
  const bind = async (device_id: number, qr_code: number) => (await askAs('administrator', '/device/bind_code', { device_id, qr_code })).msg
  expect(await bind(6, 1000)).toBe('该二维码已绑定其他设备')
  expect(await bind(6, 2000)).toBe('二维码不存在')
  expect(await bind(1, 1040)).toBe('该设备已绑定二维码，请先解除绑定')
  // Code 1040 was refused for device 1 a moment ago. It must still be free, so a failed attempt
  // may not reserve it.
  expect(await bind(6, 1040)).toBeUndefined()
  expect((await askAs('administrator', '/device/detail', { id: 6 })).data.device_qr_code)
    .toEqual({ code: 1040, code_url: expect.stringContaining('/d?qr_id=D1040') })
  expect((await askAs('administrator', '/device/get_id_by_qr_id', { qr_id: 'D1040' })).data).toBe(6)
  await askAs('administrator', '/device/untie_code', { id: 6 })
  // After the code is untied, it must no longer lead to the device.
  expect(await askAs('administrator', '/device/get_id_by_qr_id', { qr_id: 'D1040' })).toMatchObject({ success: false })
})
