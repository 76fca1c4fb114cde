import { service } from '../../src/enums/service'
import type { ResponseEnvelope } from '../../src/types/common'
import type { FinishReport, ProgressEntry, ProgressRecord, StepResult, WorkflowStep } from '../../src/types/progress'
import { multiply, subtract, sumField } from '../../src/utils/decimal'
import type { Operation, Operations } from '../core/operation'
import { rejectRequest } from '../core/requestError'
import type { Context } from '../core/context'
import { timeDaysAgo } from '../core/time'
import type { Store } from '../records'
import type { Feedback } from '../records/portal'
import { collectionCodes, sampleQuotation, surveyTemplate } from '../records/service'
import type { StoredFlowOrder, StoredSendRepair, Surveyed } from '../records/service'
import { getGoods } from './goods'
import { requestSource } from './portal'

// Service orders on customer pages. In repairs by mail and orders with a workflow, the steps of staff are simulated
// and happen immediately. New requests for a visit stay at their first step.

const visitSteps = service.SEVERY_PROSGRESS_STATUS
const nodeTypes = service.FLOW_NODE_TYPE
const { WAIT_SEND, WAIT_PAY, HANDLE_OVER } = service.WORK_ORDER_SEND_REPAIR_STATUS
/** Steps of a repair by mail. Renamed, because most keys of the enum name the status after the step. */
const {
  WAIT_SEND: REQUEST,
  WAIT_SIGN: PARCEL,
  WAIT_DETECTION: RECEIPT,
  WAIT_QUOTATION: DIAGNOSIS,
  WAIT_REPAIR: QUOTATION,
  WAIT_DELIVERY: REPAIR,
  WAIT_OVER: RETURN,
  WAIT_EVALUATION: SURVEY,
} = service.SEND_REPAIR_PROSGRESS_STATUS

const worker = { id: 3, real_name: '赵志强', mobile: '13912345678' }
const address = '江苏省苏州市工业园区星湖街 218 号'
const repairCenter = '收货人：维修中心\n联系电话：0512-68880000\n收货地址：江苏省苏州市吴中区东方大道 100 号'

/**
 * Returns a product and its goods. Falls back to the first product, because requests for catalog goods have no product.
 */
function getProduct(store: Store, id: unknown) {
  const { goods_id, code, in_guarantee, avatars } = store.single.find(row => row.id === Number(id)) ?? store.single[0]
  return { single: { code, in_guarantee, avatars }, goods: getGoods(store, goods_id) }
}

/** Returns the goods of a request. Some forms let customers select goods from the catalog instead of their products. */
const getGoodsList = (store: Store, ids: number[] = []) => ids.flatMap(id => getGoods(store, id) ?? [])

function getQuotation(store: Store) {
  const goods = sampleQuotation.goods.map(line => ({
    ...line,
    total_money: multiply(line.number, line.sale_price),
    goods: getGoods(store, line.goods_id),
  }))
  const services = sampleQuotation.services.map(({ name, ...line }) => ({
    ...line,
    total_money: multiply(line.number, line.sale_price),
    service: { name },
  }))
  const [stock_money, service_money] = [goods, services].map(lines => sumField(lines, 'total_money'))
  return { goods, services, stock_money, service_money, money: subtract(stock_money + service_money, sampleQuotation.off_price) }
}

function createFinishReport(store: Store, { finish_content }: Feedback): FinishReport {
  const { goods, services, stock_money, service_money, money } = getQuotation(store)
  return {
    finish_content,
    stock_money,
    service_money,
    money,
    off_price: sampleQuotation.off_price,
    stock_list: goods.map(line => ({ ...line, out_ware_name: '苏州总仓' })),
    service_list: services.map(({ service, ...line }) => ({ ...line, ...service })),
  }
}

/** Returns the progress of a request for which a technician visits the customer. */
function getWorkOrderProgress(store: Store, request: Feedback): ProgressRecord {
  const daysSinceRequest = Math.max(0, Math.round((Date.now() - Date.parse(request.created_at ?? '')) / 86_400_000))
  const getTimeAfterRequest = (days: number) => timeDaysAgo(Math.max(0, daysSinceRequest - days))
  const entries: ProgressEntry[] = [
    { operation_type: visitSteps.SUBMITTED.v, updated_at: request.created_at },
    { operation_type: visitSteps.DISPATCHED.v, updated_at: getTimeAfterRequest(0), node_info: { handlers: [worker] } },
    { operation_type: visitSteps.DATED.v, updated_at: getTimeAfterRequest(0), content: '预约次日 09:00 上门' },
    { operation_type: visitSteps.SET_OUT.v, updated_at: getTimeAfterRequest(1), node_info: { address } },
    { operation_type: visitSteps.ARRIVE.v, updated_at: getTimeAfterRequest(1), node_info: { address }, node: { remark: '已在门卫处登记' } },
    { operation_type: visitSteps.FINISH.v, updated_at: getTimeAfterRequest(1), content: request.finish_content, node_info: { json: createFinishReport(store, request) } },
  ]
  const { id, code, linkman_name, linkman_mobile, full_address, content, attachment_list: attachments, single_ids, goods_ids } = request
  const details = { id, code, linkman_name, linkman_mobile, full_address, content, attachments }
  const items = [...single_ids.map(id => getProduct(store, id)), ...getGoodsList(store, goods_ids).map(goods => ({ goods }))]
  return {
    feedback: { ...details, feedback_relation_list: items },
    order: request.status === 1
      ? null
      : {
          ...details,
          work_relation_list: items,
          status: service.WORK_ORDER_STATUS.HANDLE_OVER.v,
          scene_type: service.SCENE_TYPE.SCENE.v,
          operation_steps: [...entries.map(({ operation_type }) => operation_type), visitSteps.SERVICE_EVALUATTON.v],
          handlers: [{ user: worker }],
          type_id: 3,
          sign: '',
        },
    // The status of the request determines how many steps are finished.
    log_list: { data: entries.slice(0, { 1: 1, 2: 3, 3: 6 }[request.status]) },
  }
}

function createLogEntry({ now }: Context, operation_type: number, content = ''): ProgressEntry {
  return { operation_type, content, updated_at: now(), operator: worker }
}

/**
 * Returns the repair by mail for a request. Creates it when the customer opens the progress page for the first time,
 * with the address of the repair center in its log.
 */
function getOrCreateSendRepair(context: Context, request: Feedback) {
  const { store, now } = context
  const existing = store.send_repair.find(({ feedback_id }) => feedback_id === request.id)
  if (existing)
    return existing
  const order: StoredSendRepair = {
    id: store.send_repair.length + 1,
    enterprise_id: request.enterprise_id,
    feedback_id: request.id,
    status: WAIT_SEND.v,
    log: [createLogEntry(context, REQUEST.v), createLogEntry(context, PARCEL.v, repairCenter)],
    is_auto_visit: 1,
    is_manual_visit: 2,
    created_at: now(),
    del: 2,
  }
  store.send_repair.push(order)
  return order
}

function getSendRepairProgress(context: Context, request: Feedback): ProgressRecord {
  const { store } = context
  const { log, voucher, feedback_id, ...order } = getOrCreateSendRepair(context, request)
  const { code, linkman_name, linkman_mobile, full_address, content, attachment_list: attachments, end_user_id } = request
  const { single, goods } = getProduct(store, request.single_ids[0])
  return {
    send_repair: {
      ...order,
      code: `JX${code}`,
      linkman_name,
      linkman_mobile,
      full_address,
      content,
      attachments,
      end_user_id,
      single: { ...single, goods },
      money: getQuotation(store).money,
      operation_steps: [REQUEST, PARCEL, RECEIPT, DIAGNOSIS, QUOTATION, REPAIR, RETURN, SURVEY].map(({ v }) => v),
    },
    log_list: { data: log },
  }
}

/** Returns the progress of an order with a workflow (`new_work_order` in the API). */
function getFlowOrderProgress(store: Store, { path, results, single_id, ...order }: StoredFlowOrder): ProgressRecord {
  const { nickname, mobile } = store.end_user[0]
  return {
    new_order: {
      ...order,
      linkman_name: nickname,
      linkman_mobile: mobile,
      full_address: address,
      work_relation_list: [getProduct(store, single_id)],
      handlers: [{ user: worker }],
      node_list: path,
      executedNodeList: results,
    },
    path_list: path,
  }
}

/** Returns the progress of a request that was sent with the enterprise's own form. */
function getCustomFormProgress(store: Store, { code, created_at, single_ids, goods_ids }: Feedback): ProgressRecord {
  const single = single_ids.map(id => getProduct(store, id)).map(({ single, goods }) => ({ ...single, goods }))
  return {
    new_feedback: { code, source_name: requestSource, created_at, single, goods: getGoodsList(store, goods_ids) },
    log_list: { data: [{ operation_type: visitSteps.SUBMITTED.v, updated_at: created_at }] },
  }
}

const getProgress: Operation = (context) => {
  const { store, params } = context
  const id = Number(params.id)
  const type = Number(params.data_type)
  // Orders with a workflow have 4 or 5. Requests with the enterprise's own form also have 5.
  if (type >= 4) {
    const request = type === 5 && store.feedback.find(row => row.id === id && row.data_type === 5)
    return {
      data: request
        ? getCustomFormProgress(store, request)
        : getFlowOrderProgress(store, store.flow_order.find(order => order.id === id) ?? rejectRequest('工单不存在')),
    }
  }
  const request = store.feedback.find(row => row.id === id && row.del !== 1) ?? rejectRequest('服务单不存在')
  return {
    data: request.service_type === service.WORKORDER_TYPE.SEND_REPAIR.v
      ? getSendRepairProgress(context, request)
      : getWorkOrderProgress(store, request),
  }
}

function findRecord<T extends { id: number }>(list: T[], id: unknown) {
  return list.find(row => row.id === Number(id)) ?? rejectRequest('工单不存在')
}
const findSendRepair = ({ store, params }: Context) => findRecord(store.send_repair, params.id)
const findFlowOrder = ({ store, params }: Context) => findRecord(store.flow_order, params.id ?? params.new_work_order_id)

/** Simulated input of the staff, by `node_type`. */
const staffResults: Record<number, Partial<StepResult>> = {
  [nodeTypes.DETECTION.v]: { detection_user: worker, detection_content: '更换电源模块' },
  [nodeTypes.SIGN_FOR.v]: { remark: '包装完好' },
  [nodeTypes.SEND_OUT.v]: { linkman_name: '张先生', linkman_mobile: '13812340001', region_address: '江苏省 苏州市 工业园区', address: '星湖街 218 号', shipper: worker, ship_express_number: 'SF1406633312346' },
  [nodeTypes.QUOTATION.v]: { exec_user: worker, config_json: { enable_need_customer_sign_confirm: 1 } },
  [nodeTypes.RECEIPT.v]: { finish_content_str: '更换主轴皮带，试机半小时正常。' },
}

const customerSteps: number[] = [nodeTypes.FOLLOW_UP.v, nodeTypes.CUSTOMER_SEND.v, nodeTypes.PAY.v]

/** Completes a step of the customer, then simulates the steps of staff until the customer has to do something again. */
function completeStep({ now }: Context, { path, results }: StoredFlowOrder, node_id: unknown, result: Partial<StepResult>) {
  const finishStep = (step: WorkflowStep, result: Partial<StepResult> = {}) => {
    Object.assign(step, { is_exec: 1, updated_at: now() })
    const existing = results.find(({ id }) => id === step.id)
    existing ? Object.assign(existing, result) : results.push({ id: step.id, node_uuid: step.node_uuid, ...result })
  }
  const index = path.findIndex(({ id }) => id === Number(node_id))
  if (index < 0)
    rejectRequest('节点不存在')
  finishStep(path[index], result)
  for (const step of path.slice(index + 1)) {
    if (customerSteps.includes(step.node_type))
      break
    finishStep(step, {
      ...staffResults[step.node_type],
      ...(step.node_type === nodeTypes.SIGN_FOR.v && { sign_for_express_number: result.sign_for_express_number }),
    })
    // Staff write the quotation, then the customer has to confirm it.
    if (step.node_type === nodeTypes.QUOTATION.v)
      break
  }
}

/** Returns the survey operations for one kind of order. */
function createSurveyOperations(base: string, getOrder: (context: Context) => Surveyed): Operations {
  return {
    [`${base}/auto_visit_detail`]: (context) => {
      const { auto_visit_time = null, manual_visit_time = null, answers = [], remark } = getOrder(context)
      const { nickname, mobile } = context.store.end_user[0]
      return {
        data: {
          research_template: {
            ...surveyTemplate,
            research_question: surveyTemplate.research_question.map(question => ({
              ...question,
              research_answer: answers.find(({ question_id }) => question_id === question.id) ?? null,
            })),
          },
          research_template_id: 1,
          enterprise_id: 1,
          linkman_name: nickname,
          linkman_mobile: mobile,
          full_address: address,
          manual_visit_content: remark,
          auto_visit_time,
          manual_visit_time,
        },
      }
    },
    [`${base}/auto_visit`]: (context) => {
      const order = getOrder(context)
      if (order.auto_visit_time)
        rejectRequest('您已提交过评价')
      Object.assign(order, { answers: context.params.research_answer_list, auto_visit_time: context.now() })
      return {}
    },
    [`${base}/re_visit`]: (context) => {
      const { research_answer_list, remark } = context.params
      Object.assign(getOrder(context), research_answer_list && { answers: research_answer_list }, {
        remark,
        manual_visit_time: context.now(),
      })
      return {}
    },
  }
}

export const publicOperations: Operations = {
  ...createSurveyOperations('/send_repair', ({ store, params }) => findRecord(store.send_repair, params.id ?? params.send_repair_id)),
  ...createSurveyOperations('/new_work_order', ({ store, params }) => findRecord(store.flow_order, params.id ?? params.new_work_order_id)),
  ...createSurveyOperations('/work_order', ({ store, params }) => findRecord(store.work_order, params.id ?? params.work_order_id)),
  '/research_template/preview': () => ({ data: { research_template: surveyTemplate, research_template_id: 1, enterprise_id: 1 } }),

  '/feedback/progress': getProgress,

  '/send_repair/send_goods_to_merchant': (context) => {
    const order = findSendRepair(context)
    if (order.status !== WAIT_SEND.v)
      rejectRequest('已填写快递单号')
    Object.assign(order, { return_express_number: context.params.return_express_number, status: WAIT_PAY.v })
    order.log.push(
      createLogEntry(context, RECEIPT.v),
      createLogEntry(context, DIAGNOSIS.v, '密封圈老化，主轴皮带磨损'),
      createLogEntry(context, QUOTATION.v),
    )
    return {}
  },
  '/send_repair/detection_detail': (context) => {
    const order = findSendRepair(context)
    const request = findRecord(context.store.feedback, order.feedback_id)
    const { single, goods } = getProduct(context.store, request.single_ids[0])
    return { data: createDiagnosis({ ...single, goods }) }
  },
  '/send_repair/quotation_detail': (context) => {
    const { goods, services } = getQuotation(context.store)
    return {
      data: {
        send_repair: {
          ...findSendRepair(context),
          off_price: sampleQuotation.off_price,
          repair_content: sampleQuotation.repair_content,
          enterprise: collectionCodes,
        },
        goods_record: goods,
        service_record: services,
      },
    }
  },
  '/send_repair/confirm_quotation': (context) => {
    const order = findSendRepair(context)
    if (order.status !== WAIT_PAY.v)
      rejectRequest('报价单已确认')
    order.sign = context.params.customer_sign
    return {}
  },
  '/send_repair/pay_quotation': (context) => {
    const order = findSendRepair(context)
    if (!order.sign || order.status !== WAIT_PAY.v)
      rejectRequest('报价单尚未确认')
    Object.assign(order, { status: HANDLE_OVER.v, voucher: context.params.attachment_list, ship_express_number: 'SF1406633312345' })
    order.log.push(
      createLogEntry(context, REPAIR.v, '更换密封圈与皮带，试机正常'),
      createLogEntry(context, RETURN.v, '商品已寄出，请注意查收'),
      createLogEntry(context, SURVEY.v),
    )
    return {}
  },

  '/new_work_order/send_goods_to_merchant': (context) => {
    completeStep(context, findFlowOrder(context), context.params.node_id, { sign_for_express_number: context.params.return_express_number })
    return {}
  },
  '/new_work_order/detection_detail': (context) => {
    const { single, goods } = getProduct(context.store, findFlowOrder(context).single_id)
    return { data: createDiagnosis({ ...single, goods }) }
  },
  '/new_work_order/quotation_detail': (context) => {
    const { goods, services } = getQuotation(context.store)
    const result = findFlowOrder(context).results.find(({ id }) => id === Number(context.params.node_id))
    return {
      data: {
        node_type: nodeTypes.QUOTATION.v,
        customer_sign: result?.customer_sign ?? '',
        config_json: result?.config_json,
        goods_list: goods,
        service_list: services,
        off_price: sampleQuotation.off_price,
        repair_content: sampleQuotation.repair_content,
        form_json: quotationForm,
        fieldValueList: [],
      },
    }
  },
  '/new_work_order/confirm_quotation': (context) => {
    const order = findFlowOrder(context)
    if (order.results.some(({ id, customer_sign }) => id === Number(context.params.node_id) && customer_sign))
      rejectRequest('报价单已确认')
    completeStep(context, order, context.params.node_id, { customer_sign: context.params.customer_sign })
    return {}
  },
  '/new_work_order/pay': (context) => {
    completeStep(context, findFlowOrder(context), context.params.node_id, {})
    return {}
  },
}

const quotationForm = [
  ['repair_content', '维修方案'],
  ['goods_list', '备件'],
  ['service_list', '服务项目'],
  ['off_price', '折扣费用'],
  ['totalCost', '合计'],
]
  .map(([name, label], index) => ({ name, label, is_enable: 1, is_system_definition: 1, order_number: index + 1 }))

function createDiagnosis(single: object): ResponseEnvelope['data'] {
  return {
    single,
    faults: '机械故障/主轴/异响',
    detection_user: worker,
    detection_content: '拆检后确认密封圈老化，主轴皮带磨损，建议更换。',
    fieldValueList: [],
    detection_list: [{
      detection_template: { title: '主轴检测' },
      fieldValueList: [['密封圈', '老化', 1], ['主轴皮带', '磨损', 1], ['空载电流 A', '8.5', 2]]
        .map(([label, the_value, is_exception], index) =>
          ({ field_name: `e___${index + 1}`, the_value, is_exception, field: { label, type: 'text_ipt' } })),
    }],
  }
}
