import type { RecordKind } from '@/state/changes'

/** What one kind of record has of its own when it is audited. */
export interface Audit {
  kind: RecordKind
  /** Sends the decision: the record's `id`, the `audit_remark` and the state below. */
  send: (decision: any) => Promise<unknown>
  pass: object
  reject: object
  /** The names of the page's tabs. A page without a history has none. */
  tabs?: [record: string, log: string]
  /** What stands over the remark. */
  remark: string
  /** What is said when a record shall go back without one; where nothing is, it may. */
  missing?: string
  maxlength?: number
  /** What is said when it has worked. */
  done?: string
}
