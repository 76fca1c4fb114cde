import type { Bool, FileRecord, StoredRecord } from '../../src/types/common'
import type { ExecutedNode, FlowNode, ProgressEntry, VisitFacts } from '../../src/types/progress'
import { daysAgo } from '../core/time'
import { picture } from '../pictures'

/** What was quoted for a repair. */
export const quotedLines = {
  goods: [{ goods_id: 31, number: 2, sale_price: 10.5 }, { goods_id: 32, number: 1, sale_price: 38 }],
  services: [{ name: '检测与调试', number: 1, sale_price: 60 }],
  off_price: 9,
  repair_content: '更换密封圈与主轴皮带，清洁导轨并重新校准，保修三个月。',
}

/** Where customers pay outside of the app. */
export const collectionCodes = { wechat_collection_code_img: picture('qr/wechat'), alipay_collection_code_img: picture('qr/alipay') }

/** A product that a customer has sent in. */
export interface StoredSendRepair extends StoredRecord, VisitFacts {
  feedback_id: number
  /** `WORK_ORDER_SEND_REPAIR_STATUS` */
  status: number
  log: ProgressEntry[]
  return_express_number?: string
  ship_express_number?: string
  sign?: string
  voucher?: FileRecord[]
}

/** An order on the way that its enterprise has laid out. */
export interface StoredFlowOrder extends StoredRecord, VisitFacts {
  code: string
  status: number
  end_user_id?: number
  single_id: number
  content: string
  path: FlowNode[]
  results: ExecutedNode[]
}

const asksSign = { enable_need_customer_sign_confirm: 1 as Bool }

/** Nodes by type and title; the first of them have run. */
function path(run: number, nodes: [node_type: number, title: string, more?: Partial<FlowNode>][]) {
  return nodes.map(([node_type, title, more], at): FlowNode => ({
    id: at + 1,
    node_uuid: `node-${at + 1}`,
    last_node_uuid: at ? `node-${at}` : '',
    next_node_uuid: at < nodes.length - 1 ? `node-${at + 2}` : '',
    node_type,
    title,
    is_exec: at < run ? 1 : 2,
    updated_at: at < run ? daysAgo(5 - at) : '',
    ...more,
  }))
}

export function seedService() {
  const flow_order: StoredFlowOrder[] = [
    {
      id: 9,
      enterprise_id: 1,
      code: 'XG000009',
      status: 40,
      end_user_id: 55,
      single_id: 1,
      content: '主轴高速时异响，停机后重启仍有',
      is_auto_visit: 1,
      is_manual_visit: 2,
      path: path(4, [
        [1, '提交申请'],
        [9, '派单'],
        [6, '出发'],
        [8, '服务报价', { config_json_map: asksSign }],
        [10, '维修回执'],
        [11, '服务评价'],
      ]),
      results: [
        { id: 3, node_uuid: 'node-3', address: '苏州市工业园区星湖街 218 号' },
        { id: 4, node_uuid: 'node-4', exec_user: { real_name: '赵志强' }, config_json: asksSign },
      ],
      created_at: daysAgo(5),
      del: 2,
    },
    {
      id: 10,
      enterprise_id: 1,
      code: 'XG000010',
      status: 40,
      end_user_id: 55,
      single_id: 2,
      content: '开机后屏幕无显示',
      is_auto_visit: 1,
      is_manual_visit: 1,
      path: path(1, [
        [1, '提交申请'],
        [18, '客户寄件', { send_repair_address_json: '{"linkman_name":"维修中心","linkman_mobile":"0512-68880000"}', full_address: '江苏省苏州市吴中区东方大道 100 号' }],
        [4, '签收'],
        [3, '故障检测'],
        [20, '客户付款', { description: '请支付维修费用', config_json: collectionCodes, new_work_order_id: 10, node_info: { node_type: 20, money: 118 } }],
        [5, '寄回'],
        [11, '服务评价'],
      ]),
      results: [],
      created_at: daysAgo(2),
      del: 2,
    },
  ]
  return { flow_order, send_repair: [] as StoredSendRepair[] }
}
