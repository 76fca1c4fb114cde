import { Enums } from '@/enums'
import type { FileRecord, LogEntry } from '@/types/common'
import type { PersonName } from '@/types/user'
import { analyseLogContent } from '@/utils/util'
import type { LogPart } from '@/utils/util'

/** One step in the history of a record. */
export interface Step {
  time: string
  operation: string
  /** A text or its parts, in which people and departments are named. */
  desc?: string | LogPart[]
  /** Stands in for a missing `desc`. */
  content?: string
  busi_type?: number
  attachments_list?: FileRecord[]
  operator?: PersonName
}

const signature = 4511

/** The steps of a record's log. An entry that says nothing shows "无", or `whenEmpty`. */
export function logSteps(log: LogEntry[] = [], whenEmpty: Step['desc'] = []): Step[] {
  return log.map(({ created_at, operation_name, operation, content, operator, busi_type }) => ({
    time: created_at,
    operation: [operation_name, operation].filter(Boolean).join(' '),
    desc: content ? analyseLogContent(content) : whenEmpty,
    operator: operator ?? {},
    busi_type,
  }))
}

/** What a step shows below its heading: a signature, or a text and its parts. */
export function viewStep({ desc, content, busi_type }: Step): { image?: string, parts: LogPart[] } {
  const shown = desc?.length ? desc : content ?? desc
  if (typeof shown !== 'string')
    return { parts: shown?.length ? shown : [Enums.EMPTY_TEXT] }
  return busi_type === signature && shown ? { image: shown, parts: [] } : { parts: [shown] }
}
