import { Enums } from '@/enums'
import type { ProgressEntry, ProgressRecord } from '@/types/progress'
import { addLogData, createStep, hasLogEntry, selectSteps } from './steps'
import type { ProgressStep } from './steps'

const {
  SUBMITTED,
  DISPATCHED,
  DATED,
  SET_OUT,
  ARRIVE,
  FINISH,
  SERVICE_EVALUATTON,
  RESOLVED,
  CANCEL,
  FEEDBACK_CANCEL,
} = Enums.SEVERY_PROSGRESS_STATUS

const resolvedStep = createStep(RESOLVED.v, '问题已解决', '问题已解决!')
const canceledOrderStep = createStep(CANCEL.v, '工单已取消', '工单已取消!')
const canceledRequestStep = createStep(FEEDBACK_CANCEL.v, '反馈已取消', '反馈已取消!')

const submittedStep: ProgressStep = {
  ...createStep(SUBMITTED.v, '提交服务申请', '您已提交服务申请，客服人员正在处理您的请求，请耐心等待。'),
  isDoing: true,
  isLast: true,
}

/** Steps of a work order. `operation_steps` of the order selects from them. */
const orderSteps = [
  submittedStep,
  createStep(DISPATCHED.v, '已派单', '系统已派单 给售后师傅，请保持电话畅通，等待售后师傅联系！'),
  createStep(DATED.v, '已预约上门时间'),
  createStep(SET_OUT.v, '售后人员已出发', '售后师傅已出发，请保持电话畅通！'),
  createStep(ARRIVE.v, '售后人员已到达服务现场', '售后师傅已达到服务现场！'),
  createStep(FINISH.v, '服务已完成', '使用备件！使用服务'),
  createStep(SERVICE_EVALUATTON.v, '服务评价', '当前评价！'),
]

/**
 * If the request is closed, returns only the steps in the log, in the order of the log. Otherwise returns all steps.
 */
function selectLoggedSteps(steps: ProgressStep[], log: ProgressEntry[]) {
  return hasLogEntry(log, RESOLVED.v, CANCEL.v, FEEDBACK_CANCEL.v)
    ? log.flatMap(({ operation_type }) => steps.filter(({ busi_type_new }) => busi_type_new === operation_type))
    : steps
}

function addDetails(steps: ProgressStep[], log: ProgressEntry[], { scene_type, status }: NonNullable<ProgressRecord['order']> = {}) {
  return addLogData(steps, log, (
    { operation_type, content = '', created_at, updated_at: time, score, node, node_info },
  ): Partial<ProgressStep> => {
    switch (operation_type) {
      case DISPATCHED.v:
        return { time, handlers: node_info?.handlers ?? [] }
      case DATED.v:
        return { time, desc: scene_type === Enums.SCENE_TYPE.ONLINE.v ? '工单已完成!' : content }
      case SET_OUT.v:
      case ARRIVE.v:
        return { time, address: node_info?.address, remark: node?.remark }
      case FINISH.v:
      case SERVICE_EVALUATTON.v:
      case RESOLVED.v:
      case CANCEL.v:
      case FEEDBACK_CANCEL.v:
        return {
          desc: content,
          ...(score ? { time: created_at, score } : { time }),
          ...(operation_type === FINISH.v && status === Enums.WORK_ORDER_STATUS.WAIT_SIGN.v && { operation_name: '待签字' }),
        }
      default:
        return { time }
    }
  })
}

/** Returns the progress steps of a work order, or of a request from which no order has been created yet. */
export function getWorkOrderSteps({ order, log_list }: ProgressRecord): ProgressStep[] {
  const log = log_list?.data ?? []
  if (order) {
    // `operation_steps` doesn't contain the cancellation, so it is added from the log.
    const stepCodes = [...order.operation_steps ?? [], ...log.flatMap(({ operation_type }) => operation_type === CANCEL.v ? CANCEL.v : [])]
    const closingSteps = hasLogEntry(log, RESOLVED.v, CANCEL.v) ? [resolvedStep, canceledOrderStep] : []
    return addDetails(selectLoggedSteps(selectSteps(stepCodes, [...orderSteps, ...closingSteps]), log), log, order)
  }
  const isClosed = hasLogEntry(log, RESOLVED.v, FEEDBACK_CANCEL.v)
  const steps = isClosed ? [submittedStep, resolvedStep, canceledRequestStep] : [submittedStep]
  return addDetails(selectLoggedSteps(steps, log), log)
}
