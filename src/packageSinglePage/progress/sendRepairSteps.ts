import { Enums } from '@/enums'
import type { ProgressEntry, ProgressRecord, SendRepairOrder } from '@/types/progress'
import { addLogData, createStep, hasLogEntry, selectSteps } from './steps'
import type { ProgressStep } from './steps'

const {
  WAIT_SEND,
  WAIT_SIGN,
  WAIT_DETECTION,
  WAIT_QUOTATION,
  WAIT_REPAIR,
  WAIT_DELIVERY,
  WAIT_OVER,
  WAIT_EVALUATION,
  CANCEL,
  FEEDBACK_CANCEL,
  RESOLVED,
} = Enums.SEND_REPAIR_PROSGRESS_STATUS

/** Steps of a repair by mail. `operation_steps` of the order selects from them. */
const orderSteps: ProgressStep[] = [
  { ...createStep(WAIT_SEND.v, WAIT_SEND.name, '您已提交寄修申请，客服人员正在处理您的请求，请耐心等待。'), isDoing: true, isLast: true },
  createStep(WAIT_SIGN.v, WAIT_SIGN.name),
  createStep(WAIT_DETECTION.v, WAIT_DETECTION.name, '寄修商品已在维修中心被签收！'),
  createStep(WAIT_QUOTATION.v, WAIT_QUOTATION.name, '设备正在接受检测请耐心等待！'),
  createStep(WAIT_REPAIR.v, WAIT_REPAIR.name),
  createStep(WAIT_DELIVERY.v, WAIT_DELIVERY.name),
  createStep(WAIT_OVER.v, WAIT_OVER.name),
  createStep(WAIT_EVALUATION.v, WAIT_EVALUATION.name),
]

const submittedStep = createStep(WAIT_SEND.v, '提交服务申请', '您已提交服务申请，客服人员正在处理您的请求，请耐心等待。')
const closingSteps = [CANCEL, RESOLVED, FEEDBACK_CANCEL].map(({ v, name }) => createStep(v, name, `${name}!`))

function getClosingSteps(log: ProgressEntry[], ...codes: number[]) {
  return closingSteps.filter(({ busi_type_new }) => codes.includes(busi_type_new) && hasLogEntry(log, busi_type_new))
}

/** Removes steps that aren't in the log if the parcel is on its way back to the customer or the request is closed. */
function removeSkipped(steps: ProgressStep[], log: ProgressEntry[]) {
  return hasLogEntry(log, WAIT_OVER.v, RESOLVED.v, CANCEL.v, FEEDBACK_CANCEL.v)
    ? steps.filter(({ busi_type_new }) => hasLogEntry(log, busi_type_new))
    : steps
}

/**
 * Returns the codes of the steps to show: those of the order, or those in the log if the order was canceled or the
 * parcel is on its way back. Canceled orders don't show the customer's parcel.
 */
function getStepCodes({ operation_steps = [] }: SendRepairOrder, log: ProgressEntry[]) {
  if (!hasLogEntry(log, CANCEL.v, FEEDBACK_CANCEL.v, WAIT_OVER.v))
    return operation_steps
  const codes = log.map(({ operation_type }) => operation_type)
  return hasLogEntry(log, CANCEL.v) ? codes.filter(code => code !== WAIT_SIGN.v) : codes
}

function addDetails(
  steps: ProgressStep[],
  log: ProgressEntry[],
  { linkman_mobile, return_express_number, ship_express_number, settle_status }: SendRepairOrder = {},
) {
  return addLogData(steps, log, ({ operation_type, content = '', updated_at: time, operator, score }): Partial<ProgressStep> => {
    const details = { content, time, mobile: linkman_mobile }
    switch (operation_type) {
      case WAIT_SIGN.v:
        if (return_express_number)
          return { ...details, hasExpressNumber: return_express_number, desc: '商品正在寄往维修中心，您可以点击下方快递单号查看物流进度。' }
        // Customers may also bring the product, or send it without entering the number. Later steps have higher codes,
        // except for the last.
        return log.some(entry => entry.operation_type > WAIT_SIGN.v)
          ? { ...details, hasExpressNumber: Enums.EMPTY_TEXT }
          : { ...details, desc: '请尽快寄送商品，并填写寄送信息！' }
      case WAIT_DETECTION.v:
        return { ...details, hasExpressNumber: return_express_number }
      case WAIT_OVER.v:
        return { ...details, hasExpressNumber: ship_express_number }
      case WAIT_QUOTATION.v:
        return { ...details, operator, ...(hasLogEntry(log, WAIT_REPAIR.v) && { desc: '设备检测已完成！' }) }
      case WAIT_REPAIR.v:
      case WAIT_DELIVERY.v:
        return { ...details, operator, ...(settle_status === Enums.SETTLE_STATUS.REJECT.v && { desc: '退款成功!', content: '请注意查收' }) }
      case WAIT_EVALUATION.v:
        return { ...details, score }
      default:
        return details
    }
  })
}

/** Returns the progress steps of a repair by mail, or of a request from which no order has been created yet. */
export function getSendRepairSteps({ send_repair, log_list }: ProgressRecord): ProgressStep[] {
  const log = log_list?.data ?? []
  if (send_repair) {
    return addDetails(
      removeSkipped(selectSteps(getStepCodes(send_repair, log), [...orderSteps, ...getClosingSteps(log, CANCEL.v)]), log),
      log,
      send_repair,
    )
  }
  if (log.length > 1)
    return addDetails(removeSkipped([submittedStep, ...getClosingSteps(log, RESOLVED.v, FEEDBACK_CANCEL.v)], log), log)
  // New requests have at most one log entry. They show all steps of a repair by mail.
  return addDetails([...orderSteps, ...getClosingSteps(log, CANCEL.v)], log)
}
