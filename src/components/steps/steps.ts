import { Enums } from '@/enums'
import type { FileRecord, LogEntry } from '@/types/common'
import type { UserReference } from '@/types/user'
import { analyseLogContent } from '@/utils/util'
import type { LogPart } from '@/utils/util'

/** Entry of a record's timeline. */
export interface Step {
  time: string
  operation: string
  /** Text, or its parts if it contains names of users or departments. */
  desc?: string | LogPart[]
  /** Shown if `desc` is empty. */
  content?: string
  busi_type?: number
  attachments_list?: FileRecord[]
  operator?: UserReference
}

/** `busi_type` of log entries whose text is the URL of a signature. */
const signatureType = 4511

/**
 * Converts a log to steps. `whenEmpty` is the `desc` of entries without content. Default: an empty list, which is shown
 * as "无".
 */
export function toSteps(log: LogEntry[] = [], whenEmpty: Step['desc'] = []): Step[] {
  return log.map(({ created_at, operation_name, operation, content, operator, busi_type }) => ({
    time: created_at,
    operation: [operation_name, operation].filter(Boolean).join(' '),
    desc: content ? analyseLogContent(content) : whenEmpty,
    operator: operator ?? {},
    busi_type,
  }))
}

/** Returns what to show below the title of a step: the image of a signature, or the parts of a text. */
export function getStepContent({ desc, content, busi_type }: Step): { image?: string, parts: LogPart[] } {
  const text = desc?.length ? desc : content ?? desc
  if (typeof text !== 'string')
    return { parts: text?.length ? text : [Enums.EMPTY_TEXT] }
  return busi_type === signatureType && text ? { image: text, parts: [] } : { parts: [text] }
}
