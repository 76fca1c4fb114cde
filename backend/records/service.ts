import { service } from '../../src/enums/service'
import type { Code } from '../../src/enums'
import type { Bool, FileRecord, StoredRecord } from '../../src/types/common'
import type { ProgressEntry, SatisfactionFields, StepResult, WorkflowStep } from '../../src/types/progress'
import type { ResearchQuestion } from '../../src/types/research'
import { timeDaysAgo } from '../core/time'
import { getImageUrl } from '../images/index'

/** Quotation that customers receive for every repair. */
export const sampleQuotation = {
  goods: [{ goods_id: 31, number: 2, sale_price: 10.5 }, { goods_id: 32, number: 1, sale_price: 38 }],
  services: [{ name: '检测与调试', number: 1, sale_price: 60 }],
  off_price: 9,
  repair_content: '更换密封圈与主轴皮带，清洁导轨并重新校准，保修三个月。',
}

/** QR codes with which customers pay outside of the app. */
export const collectionCodes = {
  wechat_collection_code_img: getImageUrl('qr/wechat'),
  alipay_collection_code_img: getImageUrl('qr/alipay'),
}

/** The customer's answers to the survey, and the remark from a follow-up call. */
export interface Surveyed extends SatisfactionFields {
  answers?: { question_id: number, the_key: string | number }[]
  remark?: string
}

/** A repair by mail. */
export interface StoredSendRepair extends StoredRecord, Surveyed {
  feedback_id: number
  status: Code<'WORK_ORDER_SEND_REPAIR_STATUS'>
  log: ProgressEntry[]
  return_express_number?: string
  ship_express_number?: string
  sign?: string
  voucher?: FileRecord[]
}

/** An order with a workflow: the enterprise has defined its steps. */
export interface StoredFlowOrder extends StoredRecord, Surveyed {
  code: string
  status: Code<'FLOW_NODE_STATUS_TYPE'>
  end_user_id?: number
  single_id: number
  content: string
  path: WorkflowStep[]
  results: StepResult[]
}

const createOptions = (...texts: string[]) => texts.map((the_value, index) => ({ the_key: index + 1, the_value }))

const { SCORE, SELECTOR, MULTI_SELECTOR, Q_AND_A, CSAT, NPS } = service.RESEARCH_TYPE
const { FIVE_GRADE, TEN_GRADE } = service.RESEARCH_GRADE

/** Questions to customers after an order is finished. */
const surveyQuestions: ResearchQuestion[] = [
  { id: 1, name: '您对本次服务是否满意', type: CSAT.v, must_fill: 1, order_number: 1 },
  { id: 2, name: '请给维修师傅打分', type: SCORE.v, must_fill: 1, order_number: 2, score_type: FIVE_GRADE.v, prompt_json: '["很差","较差","一般","较好","很好"]' },
  { id: 3, name: '哪些方面做得好', type: MULTI_SELECTOR.v, must_fill: 2, order_number: 4, profile: '可以选择多项', research_question_option: createOptions('响应及时', '技术过硬', '态度亲切', '现场整洁') },
  { id: 4, name: '设备现在运行是否正常', type: SELECTOR.v, must_fill: 1, order_number: 3, research_question_option: createOptions('正常', '偶有异常', '仍有故障') },
  { id: 5, name: '您有多大可能向同行推荐我们', type: NPS.v, must_fill: 1, order_number: 5 },
  { id: 6, name: '请给配件价格打分', type: SCORE.v, must_fill: 2, order_number: 6, score_type: TEN_GRADE.v, prompt_json: '["偏高","合理","实惠"]' },
  { id: 7, name: '您还有什么建议', type: Q_AND_A.v, must_fill: 2, order_number: 7 },
]

export const surveyTemplate = {
  title: '服务满意度调查',
  welcome_content: '感谢您选择我们的服务，请用一分钟告诉我们您的感受。',
  background_img: '',
  show_background_img: 1 as Bool,
  research_question: surveyQuestions,
}

const nodeTypes = service.FLOW_NODE_TYPE
const signatureSettings = { enable_need_customer_sign_confirm: 1 as Bool }

/** Creates the steps of an order. The first `finishedSteps` steps are done. */
function createSteps(finishedSteps: number, nodes: [node_type: WorkflowStep['node_type'], title: string, more?: Partial<WorkflowStep>][]) {
  return nodes.map(([node_type, title, more], index): WorkflowStep => ({
    id: index + 1,
    node_uuid: `node-${index + 1}`,
    last_node_uuid: index ? `node-${index}` : '',
    next_node_uuid: index < nodes.length - 1 ? `node-${index + 2}` : '',
    node_type,
    title,
    is_exec: index < finishedSteps ? 1 : 2,
    updated_at: index < finishedSteps ? timeDaysAgo(5 - index) : '',
    ...more,
  }))
}

export function seedService() {
  const flow_order: StoredFlowOrder[] = [
    {
      id: 9,
      enterprise_id: 1,
      code: 'XG000009',
      status: service.FLOW_NODE_STATUS_TYPE.PROGRESS.v,
      end_user_id: 55,
      single_id: 1,
      content: '主轴高速时异响，停机后重启仍有',
      is_auto_visit: 1,
      is_manual_visit: 2,
      path: createSteps(4, [
        [nodeTypes.CREATE.v, '提交申请'],
        [nodeTypes.DISPATCH.v, '派单'],
        [nodeTypes.SET_OUT.v, '出发'],
        [nodeTypes.QUOTATION.v, '服务报价', { config_json_map: signatureSettings }],
        [nodeTypes.RECEIPT.v, '维修回执'],
        [nodeTypes.FOLLOW_UP.v, '服务评价'],
      ]),
      results: [
        { id: 3, node_uuid: 'node-3', address: '苏州市工业园区星湖街 218 号' },
        { id: 4, node_uuid: 'node-4', exec_user: { real_name: '赵志强' }, config_json: signatureSettings },
      ],
      created_at: timeDaysAgo(5),
      del: 2,
    },
    {
      id: 10,
      enterprise_id: 1,
      code: 'XG000010',
      status: service.FLOW_NODE_STATUS_TYPE.PROGRESS.v,
      end_user_id: 55,
      single_id: 2,
      content: '开机后屏幕无显示',
      is_auto_visit: 1,
      is_manual_visit: 1,
      path: createSteps(1, [
        [nodeTypes.CREATE.v, '提交申请'],
        [nodeTypes.CUSTOMER_SEND.v, '客户寄件', { send_repair_address_json: '{"linkman_name":"维修中心","linkman_mobile":"0512-68880000"}', full_address: '江苏省苏州市吴中区东方大道 100 号' }],
        [nodeTypes.SIGN_FOR.v, '签收'],
        [nodeTypes.DETECTION.v, '故障检测'],
        [nodeTypes.PAY.v, '客户付款', { description: '请支付维修费用', config_json: JSON.stringify(collectionCodes), new_work_order_id: 10, node_info: { node_type: nodeTypes.PAY.v, money: 118 } }],
        [nodeTypes.SEND_OUT.v, '寄回'],
        [nodeTypes.FOLLOW_UP.v, '服务评价'],
      ]),
      results: [],
      created_at: timeDaysAgo(2),
      del: 2,
    },
  ]
  return { flow_order, send_repair: [] as StoredSendRepair[] }
}
