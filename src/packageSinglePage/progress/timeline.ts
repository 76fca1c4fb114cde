import { dial, openParcelTracking } from '@/app/openActions'
import { Enums } from '@/enums'
import type { Handler, SatisfactionFields } from '@/types/progress'
import type { LogPart } from '@/utils/util'
import { getRatingText } from './rating'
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

/**
 * Content of a step in the timeline, in addition to its title and time. `link` and `lines` are only shown if the step
 * has been reached.
 */
export interface StepView {
  tag?: string
  link?: StepLine['link']
  lines: StepLine[]
}

export const textOrNone = (text?: string) => text || Enums.EMPTY_TEXT

export const createPhoneLine = ({ real_name, mobile }: Handler): StepLine => ({ text: textOrNone(real_name), link: { text: `(${textOrNone(mobile)})`, tap: () => dial(mobile) } })

export function createParcelLine(number?: string): StepLine {
  const hasNumber = Boolean(number) && number !== Enums.EMPTY_TEXT
  return { text: '快递单号：', link: { text: textOrNone(number), tap: () => hasNumber && openParcelTracking(number) } }
}

/** Returns the address to which the customer sends the product, with the tracking number or a tag to enter it. */
export function getShippingLines({ desc, content, hasExpressNumber }: ProgressStep): StepLine[] {
  return hasExpressNumber
    ? [{ text: desc }, createParcelLine(hasExpressNumber), { text: content }]
    : [{ text: desc }, { text: content, tag: '填写快递单号' }]
}

export const getRatingLines = (order: SatisfactionFields) => [getRatingText(order) ?? []].flat()
