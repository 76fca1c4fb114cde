import { expect, it } from 'vitest'
import { Enums } from '@/enums'
import type { ProgressEntry, ProgressRecord, ProgressWorkOrder, SendRepairOrder, StepResult, WorkflowOrder, WorkflowStep } from '@/types/progress'
import { getSurveyUrl } from './rating'
import { canAcceptQuotation, getFlowSteps } from './flowSteps'
import { getRepairItems, toItemRow } from './items'
import { getSendRepairSteps } from './sendRepairSteps'
import type { ProgressStep } from './steps'
import { getWorkOrderSteps } from './workOrderSteps'

/** Returns the codes of the steps, with "*" after the current one and "+" after the others that have been reached. */
function formatSteps(steps: ProgressStep[]) {
  return steps.map(({ busi_type_new, isDoing, isLast }) => `${busi_type_new}${isDoing ? isLast ? '*' : '+' : ''}`).join(' ')
}

function createLog(...entries: (number | Partial<ProgressEntry>)[]): ProgressRecord['log_list'] {
  return {
    data: entries.map(entry => typeof entry === 'number' ? { operation_type: entry, updated_at: `at ${entry}` } : entry as ProgressEntry),
  }
}

const allSteps = [10, 20, 30, 40, 50, 60, 70]
const createOrder = (fields: ProgressWorkOrder = {}): ProgressWorkOrder => ({ scene_type: 1, operation_steps: allSteps, ...fields })

it.each<[string, ProgressRecord, string]>([
  ['an unfinished work order', { order: createOrder(), log_list: createLog(10, 20, 30) }, '10+ 20+ 30* 40 50 60 70'],
  ['only the steps that an order has', { order: createOrder({ operation_steps: [10, 20, 50, 60, 70] }), log_list: createLog(10) }, '10* 20 50 60 70'],
  ['only the logged steps of a canceled order', { order: createOrder(), log_list: createLog(10, 20, 90) }, '10+ 20+ 90*'],
  ['a step twice if the log of a canceled order contains it twice', { order: createOrder(), log_list: createLog(10, 20, 20, 90) }, '10+ 20+ 20+ 90*'],
  ['a request without an order', { log_list: createLog(10) }, '10*'],
  ['a request without a log', {}, '10*'],
  ['a resolved request', { log_list: createLog(10, 80) }, '10+ 80*'],
  ['a canceled request', { log_list: createLog(10, 100) }, '10+ 100*'],
])('shows %s', (_, record, steps) => {
  expect(formatSteps(getWorkOrderSteps(record))).toBe(steps)
})

it('adds the data of the log to the steps of a work order', () => {
  const handlers = [{ real_name: '赵志强', mobile: '13800000000' }]
  const log_list = createLog(
    { operation_type: 20, updated_at: 'dispatched', node_info: { handlers } },
    { operation_type: 30, updated_at: 'dated', content: '明早九点' },
    { operation_type: 60, updated_at: 'finished', content: '已更换皮带' },
    { operation_type: 70, updated_at: 'changed', created_at: 'rated', content: '很好', score: 1 },
  )
  const findStep = (steps: ProgressStep[], code: number) => steps.find(({ busi_type_new }) => busi_type_new === code)
  const steps = getWorkOrderSteps({ order: createOrder({ status: Enums.WORK_ORDER_STATUS.WAIT_SIGN.v }), log_list })
  expect(findStep(steps, 20)).toMatchObject({ handlers, time: 'dispatched' })
  expect(findStep(steps, 30)).toMatchObject({ desc: '明早九点' })
  expect(findStep(steps, 60)).toMatchObject({ desc: '已更换皮带', operation_name: '待签字' })
  expect(findStep(steps, 70)).toMatchObject({ desc: '很好', score: 1, time: 'rated' })
  const getVisitText = (scene_type?: ProgressWorkOrder['scene_type']) =>
    findStep(getWorkOrderSteps({ order: createOrder({ scene_type }), log_list }), 30)?.desc
  expect([getVisitText(), getVisitText(Enums.SCENE_TYPE.ONLINE.v)]).toEqual(['明早九点', '工单已完成!'])
})

function createRepair(fields: SendRepairOrder = {}): SendRepairOrder {
  return { operation_steps: [110, 120, 130, 140, 150, 160, 170, 70], ...fields }
}

it.each<[string, ProgressRecord, string]>([
  ['an unfinished order', { send_repair: createRepair(), log_list: createLog(110, 120, 130, 140) }, '110+ 120+ 130+ 140* 150 160 170 70'],
  ['a canceled order, without the parcel', { send_repair: createRepair(), log_list: createLog(110, 120, 90) }, '110+ 90*'],
  ['only the logged steps once the parcel is on its way back', { send_repair: createRepair(), log_list: createLog(110, 120, 130, 140, 170) }, '110+ 120+ 130+ 140+ 170*'],
  ['a step twice if the log contains it twice', { send_repair: createRepair(), log_list: createLog(110, 140, 140, 170) }, '110+ 140+ 140+ 170*'],
  ['a resolved request without an order', { log_list: createLog(110, 80) }, '110+ 80*'],
  ['a new request', { log_list: createLog(110) }, '110* 120 130 140 150 160 170 70'],
])('shows the progress of a repair by mail: %s', (_, record, steps) => {
  expect(formatSteps(getSendRepairSteps(record))).toBe(steps)
  // Pages call the function on every render, so it must not modify the shared step objects.
  expect(formatSteps(getSendRepairSteps(record))).toBe(steps)
})

it('shows the parcels and the refund of a repair by mail', () => {
  const steps = (fields: SendRepairOrder) =>
    Object.fromEntries(getSendRepairSteps({ send_repair: createRepair(fields), log_list: createLog(110, 120, 130, 150, 170) })
      .map(step => [step.busi_type_new, step]))
  expect(steps({})).toMatchObject({ 120: { desc: '', hasExpressNumber: '无' }, 150: { desc: '' } })
  expect(steps({ return_express_number: 'SF1', ship_express_number: 'SF2', settle_status: Enums.SETTLE_STATUS.REJECT.v })).toMatchObject({
    120: { desc: expect.stringContaining('商品正在寄往维修中心'), hasExpressNumber: 'SF1' },
    130: { hasExpressNumber: 'SF1' },
    150: { desc: '退款成功!', content: '请注意查收' },
    170: { hasExpressNumber: 'SF2' },
  })
})

/** Creates an order with a workflow from the types of its steps. Those before the "|" are done. */
function createFlowOrder(types: string, { results = [], fieldsByType = {}, ...fields }: {
  results?: StepResult[]
  fieldsByType?: Record<number, Partial<WorkflowStep>>
} & WorkflowOrder = {}): ProgressRecord {
  const [done, rest] = types.split('|').map(part => part.trim().split(' ').filter(Boolean).map(Number) as WorkflowStep['node_type'][])
  const path_list = [...done, ...rest].map((node_type, index, { length }): WorkflowStep => ({
    id: index + 1,
    node_uuid: `n${index}`,
    last_node_uuid: index ? `n${index - 1}` : '',
    next_node_uuid: index < length - 1 ? `n${index + 1}` : '',
    node_type,
    title: `节点${node_type}`,
    is_exec: index < done.length ? 1 : 2,
    ...fieldsByType[node_type],
  }))
  return { path_list, new_order: { executedNodeList: results, node_list: path_list, ...fields } }
}

/** Codes of `FLOW_NODE_TYPE`. */
const [create, dispatch, setOut, arrive, quotation, receipt, followUp, examine, condition, customerSend, pay] = [1, 9, 6, 7, 8, 10, 11, 12, 16, 18, 20]
const signatureRequired = { config_json_map: { enable_need_customer_sign_confirm: 1 } } as const

function createSignedResult(index: number): StepResult {
  return { id: index + 1, node_uuid: `n${index}`, customer_sign: '/sign.png', config_json: { enable_need_customer_sign_confirm: 1 } }
}

it.each<[string, ProgressRecord, string]>([
  ['the last finished step is the current one', createFlowOrder(`${create} ${dispatch} ${setOut} | ${arrive} ${receipt} ${followUp}`), '10+ 20+ 40* 50 60 70'],
  ['internal steps are hidden', createFlowOrder(`${create} ${examine} | 13 14 15 ${receipt}`), '10+ 60'],
  ['no step is current before the first one is done', createFlowOrder(`| ${create} ${dispatch}`), '10 20'],
  ['the rating is current once the work is done', createFlowOrder(`${create} ${receipt} | ${followUp}`), '10+ 60+ 70*'],
  ['the parcel that the customer has to send is the current step', createFlowOrder(`${create} | ${customerSend} ${receipt}`), '10+ 120* 60'],
  ['a quotation is the current step until it is signed', createFlowOrder(`${create} ${quotation} | ${receipt}`, { fieldsByType: { [quotation]: signatureRequired } }), '10+ 150* 60'],
  ['a signed quotation is done', createFlowOrder(`${create} ${quotation} | ${receipt}`, { fieldsByType: { [quotation]: signatureRequired }, results: [createSignedResult(1)] }), '10+ 150+ 60'],
  ['an unsigned quotation and the parcel after it are both current', createFlowOrder(`${create} ${quotation} | ${customerSend} ${receipt}`, { fieldsByType: { [quotation]: signatureRequired } }), '10+ 150* 120* 60'],
  ['a canceled order only has its finished steps', createFlowOrder(`${create} ${dispatch} | ${receipt}`, { status: Enums.FLOW_NODE_STATUS_TYPE.CANCEL.v }), '10+ 20+ 90*'],
  ['a payment is not due before the quotation is signed', createFlowOrder(`${create} ${quotation} | ${pay} ${receipt}`, { fieldsByType: { [quotation]: signatureRequired } }), '10+ 150* 80 60'],
  ['a payment is due once the quotation is signed', createFlowOrder(`${create} ${quotation} | ${pay} ${receipt}`, { fieldsByType: { [quotation]: signatureRequired }, results: [createSignedResult(1)] }), '10+ 150+ 80* 60'],
  ['a payment is not due before the receipt is signed', createFlowOrder(`${create} ${receipt} | ${pay}`, { fieldsByType: { [receipt]: { ...signatureRequired, form_json: '[{"name":"customer_sign","is_enable":1,"must_fill":1}]' } } }), '10+ 60+ 80'],
  ['a payment is due after a receipt that requires no signature', createFlowOrder(`${create} ${receipt} | ${pay}`, { fieldsByType: { [receipt]: { ...signatureRequired, form_json: '[{"name":"customer_sign","is_enable":1,"must_fill":2}]' } } }), '10+ 60+ 80*'],
])('shows the progress of an order with a workflow: %s', (_, record, steps) => {
  expect(formatSteps(getFlowSteps(record))).toBe(steps)
})

it('shows the image of the goods until a repair by mail has an order', () => {
  const single = { avatars: ['product.png'], goods: { avatars: ['goods.png'] } }
  const feedback = { feedback_relation_list: [{ single, goods: single.goods }] }
  const getImages = (progress: ProgressRecord) => getRepairItems(progress).map(item => toItemRow(item).image)
  expect(getImages({ feedback })).toEqual(['goods.png'])
  expect(getImages({ feedback, send_repair: { single } })).toEqual(['product.png'])
})

it('lets customers accept a quotation until the order is canceled or, if no signature is required, until the next workflow step is done', () => {
  const quoted = createFlowOrder(`${create} ${quotation} | ${receipt}`)
  const withParcel = createFlowOrder(`${create} ${quotation} ${customerSend} | ${receipt}`)
  const canceled = createFlowOrder(`${create} ${quotation} | ${receipt}`, { status: Enums.FLOW_NODE_STATUS_TYPE.CANCEL.v })
  expect([quoted, withParcel, canceled].map(record => [true, false].map(needsSignature => canAcceptQuotation(record, 2, needsSignature))))
    .toEqual([[true, true], [true, false], [false, false]])
})

it('shows a payment as due even if the path omits the condition before it', () => {
  const { path_list, new_order } = createFlowOrder(`${create} ${receipt} ${condition} | ${pay}`)
  const steps = getFlowSteps({ path_list: path_list!.filter(({ node_type }) => node_type !== condition), new_order })
  expect(formatSteps(steps)).toBe('10+ 60+ 80*')
})

it.each([
  ['the survey if the enterprise does not call', { is_auto_visit: 1, is_manual_visit: 2 }, 'id=5&ftype=2'],
  ['no page until the enterprise has called', { is_auto_visit: 2, is_manual_visit: 1 }, undefined],
  ['the record of the call', { is_auto_visit: 2, is_manual_visit: 1, manual_visit_time: '2026-01-01' }, 'id=5&ftype=2&type=3'],
  ['the survey if the enterprise uses surveys and calls, but has not called yet', { is_auto_visit: 1, is_manual_visit: 1, auto_visit_time: '2026-01-01' }, 'id=5&ftype=2'],
  ['the record of the call if the enterprise uses surveys and calls', { is_auto_visit: 1, is_manual_visit: 1, manual_visit_time: '2026-01-01' }, 'id=5&ftype=2&type=3'],
  ['no page if customers are not asked', { is_auto_visit: 2, is_manual_visit: 2 }, undefined],
] as const)('opens %s', (_, order, query) => {
  expect(getSurveyUrl(5, 2, order)).toBe(query && `/packageSinglePage/Research?${query}`)
})
