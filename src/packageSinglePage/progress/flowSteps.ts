import { Enums } from '@/enums'
import type { ProgressRecord, StepResult, StepSettings, WorkflowOrder, WorkflowStep } from '@/types/progress'
import { parseJson } from '@/utils/json'
import { createStep } from './steps'
import type { ProgressStep } from './steps'

/**
 * Progress step of an order with a workflow. In this file, a node is a step of the workflow, and a step is what the
 * customer sees.
 */
export interface FlowStep extends ProgressStep {
  node_id?: number
  /** 1 if the workflow step is done. For quotations, only if the customer had to sign and has signed. */
  is_exec?: number
  sign?: string
  isNeedSign?: boolean
  /** The workflow step itself. Only set for payments. */
  pay?: WorkflowStep
}

const { NO, YES } = Enums.BOOL
const nodeTypes = Enums.FLOW_NODE_TYPE
const stepCodes = Enums.NEW_ORDER_PROSGRESS_STATUS
const emptyText = Enums.EMPTY_TEXT

const isNodeDone = (node?: WorkflowStep) => node?.is_exec === YES.v
export const isCanceled = (order?: WorkflowOrder | null) => order?.status === Enums.FLOW_NODE_STATUS_TYPE.CANCEL.v
/** Whether a workflow step requires the customer's signature. The setting is a number or a boolean. */
export const requiresSignature = (config?: StepSettings | null) => Number(config?.enable_need_customer_sign_confirm) === YES.v

/** Whether the receipt has the customer's signature or doesn't require it. */
function isReceiptSigned({ form_json }: WorkflowStep, result?: StepResult) {
  const form = parseJson<{ name: string, is_enable?: number, must_fill?: number }[]>(form_json ?? '', [])
  const field = form.find(({ name }) => name === 'customer_sign')
  return !field || field.is_enable === NO.v || field.must_fill === NO.v || Boolean(result?.sign)
}

function joinLines(...lines: [label: string, value?: string][]) {
  return lines.map(([label, value]) => `${label}：${value || emptyText}`).join('\n')
}

/**
 * Converts a node to the content of its step. `code` is 0 if customers don't see the node. 200 and 210 aren't in the
 * enum, because these steps only show their text.
 */
function describeNode(node: WorkflowStep, result: StepResult | undefined, order: WorkflowOrder): Partial<FlowStep> & { code: number } {
  switch (node.node_type) {
    case nodeTypes.CREATE.v:
      return { code: stepCodes.SUBMITTED.v, desc: '您已提交服务申请，客服人员正在处理您的请求，请耐心等待。' }
    case nodeTypes.RESERVATION.v:
      return {
        code: stepCodes.DATED.v,
        desc: result ? `预约上门时间为:${result.plan_time || emptyText}\n备注:${result.remark || emptyText}` : '',
      }
    case nodeTypes.DETECTION.v:
      return {
        code: stepCodes.WAIT_QUOTATION.v,
        desc: isNodeDone(node) ? '设备已检测完成' : '设备正在接受检测请耐心等待！',
        operator: result?.detection_user,
        content: result?.detection_content ? `处理方式:${result.detection_content}` : '',
      }
    case nodeTypes.SIGN_FOR.v:
      return {
        code: stepCodes.WAIT_DETECTION.v,
        desc: '快递已在维修中心被签收！',
        remark: result?.remark || emptyText,
        hasExpressNumber: result?.sign_for_express_number,
      }
    case nodeTypes.SEND_OUT.v:
      return {
        code: stepCodes.WAIT_OVER.v,
        content: joinLines(
          ['收货人', result?.linkman_name],
          ['联系电话', result?.linkman_mobile],
          ['收货地址', result?.region_address && `${result.region_address} ${result.address ?? ''}`],
          ['发货人', result?.shipper?.real_name],
        ),
        hasExpressNumber: result?.ship_express_number,
        mobile: result?.linkman_mobile || order.linkman_mobile,
      }
    case nodeTypes.SET_OUT.v:
      return { code: stepCodes.SET_OUT.v, desc: '售后师傅已出发，请保持电话畅通！', address: result?.address || '暂无地址信息' }
    case nodeTypes.ARRIVE.v:
      return { code: stepCodes.ARRIVE.v, desc: '售后师傅已达到服务现场！', address: result?.address || '暂无地址信息' }
    case nodeTypes.QUOTATION.v: {
      const isNeedSign = requiresSignature(result?.config_json)
      return {
        code: stepCodes.WAIT_REPAIR.v,
        desc: '服务报价单信息',
        operator: result?.exec_user,
        sign: result?.customer_sign,
        isNeedSign,
        is_exec: isNodeDone(node) && isNeedSign && result?.customer_sign ? YES.v : NO.v,
      }
    }
    case nodeTypes.DISPATCH.v:
      return {
        code: stepCodes.DISPATCHED.v,
        desc: '系统已派单 给售后师傅，请保持电话畅通，等待售后师傅联系！',
        handlers: (order.handlers ?? []).map(({ user }) => user ?? {}),
      }
    case nodeTypes.RECEIPT.v:
      return { code: stepCodes.FINISH.v, desc: result?.finish_content_str ?? '' }
    case nodeTypes.FOLLOW_UP.v:
      return { code: stepCodes.SERVICE_EVALUATTON.v, desc: '当前评价！' }
    case nodeTypes.RECEIVE.v:
      return { code: 200, desc: node.description ?? '' }
    case nodeTypes.CUSTOMER_SEND.v: {
      const { linkman_name, linkman_mobile } = parseJson<{ linkman_name?: string, linkman_mobile?: string }>(
        node.send_repair_address_json ?? '',
        {},
      )
      return {
        code: stepCodes.WAIT_SIGN.v,
        desc: isNodeDone(node) ? '商品正在寄往维修中心，您可以点击下方快递单号查看物流进度。' : '请尽快寄送商品，并填写寄送信息！',
        content: joinLines(['收货人', linkman_name], ['联系电话', linkman_mobile], ['收货地址', node.full_address]),
        hasExpressNumber: result?.sign_for_express_number,
      }
    }
    case nodeTypes.CUSTOM.v:
      return { code: 210, desc: `【${node.title}】已执行完毕!` }
    case nodeTypes.PAY.v:
      return { code: stepCodes.PAY.v, desc: node.description ?? '', pay: node }
    default:
      return { code: 0 }
  }
}

/**
 * Whether the customer can still accept an unsigned quotation. If it requires no signature, that is only possible until
 * the next workflow step is done.
 */
export function canAcceptQuotation({ new_order, path_list = [] }: ProgressRecord, node_id: number | undefined, needsSignature: boolean) {
  return !isCanceled(new_order) && (needsSignature || path_list.filter(isNodeDone).pop()?.id === node_id)
}

/** Returns the progress steps of an order with a workflow. */
export function getFlowSteps({ new_order, path_list: path = [] }: ProgressRecord): FlowStep[] {
  const order = new_order ?? {}
  const results = order.executedNodeList ?? []
  const nodes = isCanceled(order) ? path.filter(isNodeDone) : path
  // The last finished node is the current one, unless a payment follows.
  const lastDoneIndex = path.map(isNodeDone).lastIndexOf(true)
  const currentNode = path[lastDoneIndex + 1]?.node_type === nodeTypes.PAY.v ? undefined : path[lastDoneIndex]

  const findByUuid = <N extends { node_uuid?: string }>(list: N[], uuid?: string) =>
    uuid ? list.find(({ node_uuid }) => node_uuid === uuid) : undefined

  /** Whether the customer has signed a node or doesn't have to. */
  function isSignatureDone(node: WorkflowStep) {
    const result = findByUuid(results, node.node_uuid)
    return !requiresSignature(node.config_json_map)
      || (node.node_type === nodeTypes.QUOTATION.v && Boolean(result?.customer_sign))
      || (node.node_type === nodeTypes.RECEIPT.v && isReceiptSigned(node, result))
      || node.node_type === nodeTypes.EXAMINE.v
  }

  /**
   * Whether the previous node is done, and signed if required, so that the customer can pay. If `path_list` omits the
   * previous node because it is a condition, checks the node before it.
   */
  function isPaymentDue({ last_node_uuid }: WorkflowStep) {
    const condition = findByUuid(order.node_list ?? [], last_node_uuid)
    const previousNode = [last_node_uuid, condition?.node_type === nodeTypes.CONDITION.v ? condition.last_node_uuid : undefined]
      .map(uuid => findByUuid(nodes, uuid))
      .find(isNodeDone)
    return Boolean(previousNode && isSignatureDone(previousNode))
  }

  function getState(node: WorkflowStep, index: number): Pick<FlowStep, 'isDoing' | 'isLast'> {
    const next = findByUuid(nodes, node.next_node_uuid)
    switch (node.node_type) {
      case nodeTypes.FOLLOW_UP.v:
      case nodeTypes.CUSTOMER_SEND.v:
        return { isDoing: isNodeDone(nodes[index - 1]), isLast: !isNodeDone(nodes[index + 1]) }
      // If a quotation requires a signature, it is the current step until the customer signs it or the next node is
      // done.
      case nodeTypes.QUOTATION.v:
        return {
          isDoing: isNodeDone(node),
          isLast: Boolean(next
            && !isNodeDone(next)
            && !findByUuid(results, node.node_uuid)?.customer_sign
            && requiresSignature(node.config_json_map)),
        }
      case nodeTypes.PAY.v:
        return { isDoing: isPaymentDue(node), isLast: !next || (!isNodeDone(node) && !isNodeDone(next)) }
      default:
        return { isDoing: isNodeDone(node), isLast: node === currentNode }
    }
  }

  const steps = nodes.flatMap((node, index): FlowStep[] => {
    const { code, ...details } = describeNode(node, results.find(({ id }) => id === node.id), order)
    return code
      ? [{
          ...createStep(code, node.title),
          time: node.updated_at,
          is_exec: node.is_exec,
          node_id: node.id,
          mobile: order.linkman_mobile,
          ...getState(node, index),
          ...details,
        }]
      : []
  })
  if (isCanceled(order)) {
    return [
      ...steps.map(step => ({ ...step, isLast: false })),
      { ...createStep(stepCodes.CANCEL.v, stepCodes.CANCEL.name, '工单已取消!'), isDoing: true, isLast: true },
    ]
  }

  /**
   * Whether `step` is no longer the current one: the next step has been reached or, if there is none, `step` is done. A
   * quotation stays current if the customer's parcel follows, because it may still need a signature.
   */
  const isPassed = (step: FlowStep, next?: FlowStep) => next
    ? next.isDoing && !(step.busi_type_new === stepCodes.WAIT_REPAIR.v && next.busi_type_new === stepCodes.WAIT_SIGN.v)
    : step.is_exec === YES.v
  return steps.map((step, index) => isPassed(step, steps[index + 1]) ? { ...step, isLast: false } : step)
}
