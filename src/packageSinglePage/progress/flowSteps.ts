import { Enums } from '@/enums'
import type { ExecutedNode, FlowNode, FlowOrder, NodeConfig, ProgressRecord } from '@/types/progress'
import { parseJson } from '@/utils/json'
import { stepAhead } from './steps'
import type { ProgressStep } from './steps'

/** Progress step of an order with a workflow. */
export interface FlowStep extends ProgressStep {
  node_id?: number
  /** 1 if the workflow step is done. For quotations, only if the customer had to sign and has signed. */
  is_exec?: number
  sign?: string
  isNeedSign?: boolean
  /** The workflow step itself. Only set for payments. */
  pay?: FlowNode
}

const { NO, YES } = Enums.BOOL
const node = Enums.FLOW_NODE_TYPE
const codes = Enums.NEW_ORDER_PROSGRESS_STATUS
const none = Enums.EMPTY_TEXT

const hasRun = (at?: FlowNode) => at?.is_exec === YES.v
export const isCancelled = (order?: FlowOrder | null) => order?.status === Enums.FLOW_NODE_STATUS_TYPE.CANCEL.v
/** Whether a workflow step requires the customer's signature. The setting is a number or a boolean. */
export const needsSign = (config?: NodeConfig | null) => Number(config?.enable_need_customer_sign_confirm) === YES.v

/** Whether the receipt has the customer's signature or doesn't require it. */
function isSigned({ form_json }: FlowNode, result?: ExecutedNode) {
  const form = parseJson<{ name: string, is_enable?: number, must_fill?: number }[]>(form_json ?? '', [])
  const field = form.find(({ name }) => name === 'customer_sign')
  return !field || field.is_enable === NO.v || field.must_fill === NO.v || Boolean(result?.sign)
}

const receiver = (...facts: [label: string, value?: string][]) => facts.map(([label, value]) => `${label}：${value || none}`).join('\n')

function describe(at: FlowNode, result: ExecutedNode | undefined, order: FlowOrder): Partial<FlowStep> & { code: number } {
  switch (at.node_type) {
    case node.CREATE.v:
      return { code: codes.SUBMITTED.v, desc: '您已提交服务申请，客服人员正在处理您的请求，请耐心等待。' }
    case node.RESERVATION.v:
      return { code: codes.DATED.v, desc: result ? `预约上门时间为:${result.plan_time || none}\n备注:${result.remark || none}` : '' }
    case node.DETECTION.v:
      return {
        code: codes.WAIT_QUOTATION.v,
        desc: hasRun(at) ? '设备已检测完成' : '设备正在接受检测请耐心等待！',
        operator: result?.detection_user,
        content: result?.detection_content ? `处理方式:${result.detection_content}` : '',
      }
    case node.SIGN_FOR.v:
      return { code: codes.WAIT_DETECTION.v, desc: '快递已在维修中心被签收！', remark: result?.remark || none, hasExpressNumber: result?.sign_for_express_number }
    case node.SEND_OUT.v:
      return {
        code: codes.WAIT_OVER.v,
        content: receiver(
          ['收货人', result?.linkman_name],
          ['联系电话', result?.linkman_mobile],
          ['收货地址', result?.region_address && `${result.region_address} ${result.address ?? ''}`],
          ['发货人', result?.shipper?.real_name],
        ),
        hasExpressNumber: result?.ship_express_number,
      }
    case node.SET_OUT.v:
      return { code: codes.SET_OUT.v, desc: '售后师傅已出发，请保持电话畅通！', address: result?.address || '暂无地址信息' }
    case node.ARRIVE.v:
      return { code: codes.ARRIVE.v, desc: '售后师傅已达到服务现场！', address: result?.address || '暂无地址信息' }
    case node.QUOTATION.v: {
      const isNeedSign = needsSign(result?.config_json)
      return {
        code: codes.WAIT_REPAIR.v,
        desc: '服务报价单信息',
        operator: result?.exec_user,
        sign: result?.customer_sign,
        isNeedSign,
        is_exec: hasRun(at) && isNeedSign && result?.customer_sign ? YES.v : NO.v,
      }
    }
    case node.DISPATCH.v:
      return { code: codes.DISPATCHED.v, desc: '系统已派单 给售后师傅，请保持电话畅通，等待售后师傅联系！', handlers: (order.handlers ?? []).map(({ user }) => user ?? {}) }
    case node.RECEIPT.v:
      return { code: codes.FINISH.v, desc: result?.finish_content_str ?? '' }
    case node.FOLLOW_UP.v:
      return { code: codes.SERVICE_EVALUATTON.v, desc: '当前评价！' }
    case node.RECEIVE.v:
      return { code: 200, desc: at.description ?? '' }
    case node.CUSTOMER_SEND.v: {
      const { linkman_name, linkman_mobile } = parseJson<{ linkman_name?: string, linkman_mobile?: string }>(at.send_repair_address_json ?? '', {})
      return {
        code: codes.WAIT_SIGN.v,
        desc: hasRun(at) ? '商品正在寄往维修中心，您可以点击下方快递单号查看物流进度。' : '请尽快寄送商品，并填写寄送信息！',
        content: receiver(['收货人', linkman_name], ['联系电话', linkman_mobile], ['收货地址', at.full_address]),
        hasExpressNumber: result?.sign_for_express_number,
      }
    }
    case node.CUSTOM.v:
      return { code: 210, desc: `【${at.title}】已执行完毕!` }
    case node.PAY.v:
      return { code: codes.PAY.v, desc: at.description ?? '', pay: at }
    // Other workflow steps aren't shown to customers.
    default:
      return { code: 0 }
  }
}

/**
 * Whether the customer can still accept an unsigned quotation. If it requires no signature, that is only possible until
 * the next workflow step is done.
 */
export function canAgree({ new_order, path_list = [] }: ProgressRecord, node_id: number | undefined, asksSign: boolean) {
  return !isCancelled(new_order) && (asksSign || path_list.filter(hasRun).pop()?.id === node_id)
}

/** Returns the progress steps of an order with a workflow. */
export function flowSteps({ new_order, path_list: path = [] }: ProgressRecord): FlowStep[] {
  const order = new_order ?? {}
  const results = order.executedNodeList ?? []
  const nodes = isCancelled(order) ? path.filter(hasRun) : path
  const currentAt = path.map(hasRun).lastIndexOf(true)
  const current = path[currentAt + 1]?.node_type === node.PAY.v ? undefined : path[currentAt]

  const byUuid = <N extends { node_uuid?: string }>(list: N[], uuid?: string) => uuid ? list.find(({ node_uuid }) => node_uuid === uuid) : undefined

  /** Whether a workflow step isn't waiting for the customer's signature. */
  function isSettled(at: FlowNode) {
    const result = byUuid(results, at.node_uuid)
    return !needsSign(at.config_json_map)
      || (at.node_type === node.QUOTATION.v && Boolean(result?.customer_sign))
      || (at.node_type === node.RECEIPT.v && isSigned(at, result))
      || at.node_type === node.EXAMINE.v
  }

  /** Whether the customer has to pay now, because the previous workflow step is done. Conditions are skipped. */
  function isDue({ last_node_uuid }: FlowNode) {
    const condition = byUuid(order.node_list ?? [], last_node_uuid)
    const before = [last_node_uuid, condition?.node_type === node.CONDITION.v ? condition.last_node_uuid : undefined]
      .map(uuid => byUuid(nodes, uuid))
      .find(hasRun)
    return Boolean(before && isSettled(before))
  }

  function stateOf(at: FlowNode, index: number): Pick<FlowStep, 'isDoing' | 'isLast'> {
    const next = byUuid(nodes, at.next_node_uuid)
    switch (at.node_type) {
      case node.FOLLOW_UP.v:
      case node.CUSTOMER_SEND.v:
        return { isDoing: hasRun(nodes[index - 1]), isLast: !hasRun(nodes[index + 1]) }
      // The current step until the customer signs, even though staff have finished it.
      case node.QUOTATION.v:
        return { isDoing: hasRun(at), isLast: Boolean(next && !hasRun(next) && !byUuid(results, at.node_uuid)?.customer_sign && needsSign(at.config_json_map)) }
      case node.PAY.v:
        return { isDoing: isDue(at), isLast: !next || (!hasRun(at) && !hasRun(next)) }
      default:
        return { isDoing: hasRun(at), isLast: at === current }
    }
  }

  const steps = nodes.flatMap((at, index): FlowStep[] => {
    const { code, ...told } = describe(at, results.find(({ id }) => id === at.id), order)
    return code ? [{ ...stepAhead(code, at.title), time: at.updated_at, is_exec: at.is_exec, node_id: at.id, ...stateOf(at, index), ...told }] : []
  })
  if (isCancelled(order))
    return [...steps.map(step => ({ ...step, isLast: false })), { ...stepAhead(codes.CANCEL.v, codes.CANCEL.name, '工单已取消!'), isDoing: true, isLast: true }]

  /**
   * Whether the next step has been reached, so that this one isn't current any more. A quotation stays current next to
   * the customer's parcel, because it may still need a signature.
   */
  const isOver = (step: FlowStep, next?: FlowStep) => next
    ? next.isDoing && !(step.busi_type_new === codes.WAIT_REPAIR.v && next.busi_type_new === codes.WAIT_SIGN.v)
    : step.is_exec === YES.v
  return steps.map((step, at) => isOver(step, steps[at + 1]) ? { ...step, isLast: false } : step)
}
