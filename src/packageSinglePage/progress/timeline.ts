import { dial, openParcelTracking } from '@/app/openActions'
import { openPage } from '@/behaviors/pageChannel'
import { Enums } from '@/enums'
import { copyText } from '@/host/clipboard'
import type { Handler, SatisfactionFields } from '@/types/progress'
import type { LogPart } from '@/utils/util'
import { getTrackingNumber } from '../shop/totals'
import { getRatingText, getSurveyUrl, isRated } from './rating'
import type { ProgressStep } from './steps'

/** Paragraph of a step in the timeline. */
export interface StepLine {
  text?: string | LogPart[]
  /** Link after the text. A tap on it doesn't open the step. */
  link?: { text: string, tap: () => void }
  /** Green tag below the text. A tap on it opens the step. */
  tag?: string
  hasLocationIcon?: boolean
  /** The customer's rating, shown with smileys instead of `text`. */
  score?: number | string
  /** Whether there is a divider above the paragraph. */
  hasDivider?: boolean
}

/** Content of a step that has been reached, in addition to its title and time. */
export interface StepView {
  tag?: string
  link?: StepLine['link']
  lines: StepLine[]
  /** Called when the user taps the step. */
  open?: () => void
}

export const textOrNone = (text?: string) => text || Enums.EMPTY_TEXT

export function createPhoneLine({ real_name, mobile }: Handler): StepLine {
  return { text: textOrNone(real_name), link: { text: `(${textOrNone(mobile)})`, tap: () => dial(mobile) } }
}

export function createParcelLine({ hasExpressNumber, mobile }: ProgressStep): StepLine {
  const number = textOrNone(hasExpressNumber)
  return number === Enums.EMPTY_TEXT
    ? { text: `快递单号：${number}` }
    : { text: '快递单号：', link: { text: number, tap: () => openParcelTracking(getTrackingNumber(number, mobile)) } }
}

/**
 * Returns the step in which the customer sends the product, with the address and the tracking number. If there is no
 * number yet, a tap calls `enterNumber`.
 */
export function getShippingView(step: ProgressStep, enterNumber: () => void): StepView {
  const { desc, content, hasExpressNumber } = step
  return hasExpressNumber
    ? { lines: [{ text: desc }, createParcelLine(step), { text: content }] }
    : {
        link: { text: '复制地址', tap: () => copyText(String(content)) },
        lines: [{ text: desc }, { text: content, tag: '填写快递单号' }],
        open: enterNumber,
      }
}

/** Returns the step in which the customer rates the service. `ftype` is a `FEEDBACK_TYPE` code. */
export function getRatingView(id: number, ftype: number, order: SatisfactionFields): StepView {
  const surveyUrl = getSurveyUrl(id, ftype, order)
  return { tag: isRated(order) ? '查看详情' : '', lines: [getRatingText(order) ?? []].flat(), open: () => surveyUrl && openPage(surveyUrl) }
}
