import { dial, openParcel } from '@/app/openers'
import { Enums } from '@/enums'
import type { Handler, VisitFacts } from '@/types/progress'
import type { LogPart } from '@/utils/util'
import { ratingText } from './evaluation'
import type { ProgressStep } from './steps'

/** Paragraph of a step in the timeline. */
export interface StepLine {
  text?: string | LogPart[]
  /** Link after the text. A tap on it doesn't open the step. */
  link?: { text: string, tap: () => void }
  /** Green tag below the text. A tap on it opens the step. */
  tag?: string
  /** Shows a location icon before the text. */
  isPlace?: boolean
  /** The customer's rating, shown as a smiley instead of a text. */
  score?: number | string
  /** Shows a line above the paragraph. */
  isApart?: boolean
}

/** Content of a step in the timeline, in addition to its title and time. */
export interface StepView {
  tag?: string
  link?: StepLine['link']
  /** Only shown if the step has been reached. */
  lines: StepLine[]
}

export const orNone = (text?: string) => text || Enums.EMPTY_TEXT

export const callable = ({ real_name, mobile }: Handler): StepLine => ({ text: orNone(real_name), link: { text: `(${orNone(mobile)})`, tap: () => dial(mobile) } })

export function parcel(number?: string): StepLine {
  const isKnown = Boolean(number) && number !== Enums.EMPTY_TEXT
  return { text: '快递单号：', link: { text: orNone(number), tap: () => isKnown && openParcel(number) } }
}

/** Returns the address to which the customer sends the product, with the tracking number or a tag to enter it. */
export function sending({ desc, content, hasExpressNumber }: ProgressStep): StepLine[] {
  return hasExpressNumber
    ? [{ text: desc }, parcel(hasExpressNumber), { text: content }]
    : [{ text: desc }, { text: content, tag: '填写快递单号' }]
}

export const rating = (order: VisitFacts) => [ratingText(order) ?? []].flat()
