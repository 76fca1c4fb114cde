import { dial, openParcel } from '@/app/openers'
import { Enums } from '@/enums'
import type { Handler, VisitFacts } from '@/types/progress'
import type { LogPart } from '@/utils/util'
import { ratingText } from './evaluation'
import type { ProgressStep } from './steps'

/** A paragraph of a step: a text, and what the customer may do there. */
export interface StepLine {
  text?: string | LogPart[]
  /** Stands behind the text; a tap on it is not one on the step. */
  link?: { text: string, tap: () => void }
  /** A green tag below; a tap on it is one on the step. */
  tag?: string
  /** The text is a place. */
  isPlace?: boolean
  /** One of three faces in place of a text. */
  score?: number | string
  /** A line parts it from what stands above. */
  isApart?: boolean
}

/** What a timeline shows of a step beyond its title and time. */
export interface StepView {
  tag?: string
  link?: StepLine['link']
  /** Only of steps that have been reached. */
  lines: StepLine[]
}

export const orNone = (text?: string) => text || Enums.EMPTY_TEXT

export const callable = ({ real_name, mobile }: Handler): StepLine => ({ text: orNone(real_name), link: { text: `(${orNone(mobile)})`, tap: () => dial(mobile) } })

export function parcel(number?: string): StepLine {
  const isKnown = Boolean(number) && number !== Enums.EMPTY_TEXT
  return { text: '快递单号：', link: { text: orNone(number), tap: () => isKnown && openParcel(number) } }
}

/** Where the customer sends the product; then its parcel. */
export function sending({ desc, content, hasExpressNumber }: ProgressStep): StepLine[] {
  return hasExpressNumber
    ? [{ text: desc }, parcel(hasExpressNumber), { text: content }]
    : [{ text: desc }, { text: content, tag: '填写快递单号' }]
}

export const rating = (order: VisitFacts) => [ratingText(order) ?? []].flat()
