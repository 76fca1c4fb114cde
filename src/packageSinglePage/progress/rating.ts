import { Enums } from '@/enums'
import type { SatisfactionFields } from '@/types/progress'
import { urlEncode } from '@/utils/text'

const { YES } = Enums.BOOL

/** Returns how the enterprise asks for a rating (with a survey, a call, or both), and whether it has received one. */
function getRatingState({ is_auto_visit, is_manual_visit, auto_visit_time, manual_visit_time }: SatisfactionFields) {
  const [usesSurvey, usesCall] = [is_auto_visit === YES.v, is_manual_visit === YES.v]
  const callTime = usesCall && manual_visit_time
  return { usesSurvey, usesCall, callTime, isDone: Boolean(callTime || (usesSurvey && auto_visit_time)) }
}

export const isRated = (order: SatisfactionFields) => getRatingState(order).isDone

/** Returns the text of the progress step for the rating, or undefined if the customer isn't asked for one. */
export function getRatingText(order: SatisfactionFields): { text: string, tag?: string } | undefined {
  const { usesSurvey, usesCall, isDone } = getRatingState(order)
  if (isDone)
    return { text: '感谢您给予我们评价！我们将一如既往地为您提供优质的服务，并持续改进来满足您的需求' }
  if (usesSurvey)
    return { text: '本次服务已完成，请对我们提供的服务进行评价！', tag: '我要评价' }
  return usesCall ? { text: '本次服务已完成，我们将会对您进行人工回访！' } : undefined
}

/**
 * Returns the URL of the page with the survey, or with the record of the call if the customer has been called.
 * Undefined if there is neither. `ftype` is a `FEEDBACK_TYPE` code.
 */
export function getSurveyUrl(id: number, ftype: number, order: SatisfactionFields) {
  const { usesSurvey, callTime } = getRatingState(order)
  if (!usesSurvey && !callTime)
    return
  return `/packageSinglePage/Research?${urlEncode({ id, ftype, ...(callTime && { type: Enums.RETURNVISITTYPE.EVALUATION.v }) })}`
}
