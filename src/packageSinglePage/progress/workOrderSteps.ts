import { Enums } from '@/enums'
import type { ProgressEntry, ProgressRecord } from '@/types/progress'
import { fillFromLog, isLogged, stepAhead, stepsFor } from './steps'
import type { ProgressStep } from './steps'

const { SUBMITTED, DISPATCHED, DATED, SET_OUT, ARRIVE, FINISH, SERVICE_EVALUATTON, RESOLVED, CANCEL, FEEDBACK_CANCEL } = Enums.SEVERY_PROSGRESS_STATUS

const resolved = stepAhead(RESOLVED.v, '问题已解决', '问题已解决!')
const cancelled = stepAhead(CANCEL.v, '工单已取消', '工单已取消!')
const withdrawn = stepAhead(FEEDBACK_CANCEL.v, '反馈已取消', '反馈已取消!')

/** Steps that every request has. */
const firstSteps: ProgressStep[] = [{
  ...stepAhead(SUBMITTED.v, '提交服务申请', '您已提交服务申请，客服人员正在处理您的请求，请耐心等待。'),
  isDoing: true,
  isLast: true,
}]

const fixedSteps = [
  ...firstSteps,
  stepAhead(DISPATCHED.v, '已派单', '系统已派单 给售后师傅，请保持电话畅通，等待售后师傅联系！'),
  stepAhead(DATED.v, '已预约上门时间'),
  stepAhead(SET_OUT.v, '售后人员已出发', '售后师傅已出发，请保持电话畅通！'),
  stepAhead(ARRIVE.v, '售后人员已到达服务现场', '售后师傅已达到服务现场！'),
  stepAhead(FINISH.v, '服务已完成', '使用备件！使用服务'),
  stepAhead(SERVICE_EVALUATTON.v, '服务评价', '当前评价！'),
]

/** Returns only the logged steps of a closed request, in the order of the log. */
function inLogOrder(steps: ProgressStep[], log: ProgressEntry[]) {
  return isLogged(log, RESOLVED.v, CANCEL.v, FEEDBACK_CANCEL.v)
    ? log.flatMap(({ operation_type }) => steps.filter(({ busi_type_new }) => busi_type_new === operation_type))
    : steps
}

function fill(steps: ProgressStep[], log: ProgressEntry[], { scene_type, status }: NonNullable<ProgressRecord['order']> = {}) {
  return fillFromLog(steps, log, ({ operation_type, content = '', created_at, updated_at: time, score, node, node_info }): Partial<ProgressStep> => {
    switch (operation_type) {
      case DISPATCHED.v:
        return { time, handlers: node_info?.handlers ?? [] }
      case DATED.v:
        return { time, desc: scene_type === Enums.SCENE_TYPE.SCENE.v ? content : '工单已完成!' }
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
export function workOrderSteps({ order, log_list }: ProgressRecord): ProgressStep[] {
  const log = log_list?.data ?? []
  if (order) {
    const codes = [...order.operation_steps ?? [], ...log.flatMap(({ operation_type }) => operation_type === CANCEL.v ? CANCEL.v : [])]
    const closing = isLogged(log, RESOLVED.v, CANCEL.v) ? [resolved, cancelled] : []
    return fill(inLogOrder(stepsFor(codes, [...fixedSteps, ...closing]), log), log, order)
  }
  return fill(inLogOrder(isLogged(log, RESOLVED.v, FEEDBACK_CANCEL.v) ? [...firstSteps, resolved, withdrawn] : firstSteps, log), log)
}
