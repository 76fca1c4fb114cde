import type { RecordKind } from '@/state/changes'

/** Settings of `AuditPage` for a kind of record. */
export interface Audit {
  kind: RecordKind
  /** Sends the decision. `decision` contains `id`, `audit_remark` and the fields of `pass` or `reject`. */
  send: (decision: any) => Promise<unknown>
  /** Request parameters that approve the record. */
  pass: object
  /** Request parameters that send the record back. */
  reject: object
  /** Titles of the record tab and the log tab. Without them, the page has no tabs. */
  tabs?: [record: string, log: string]
  /** Title above the remark field. */
  remarkTitle: string
  /** Error message if the user sends a record back without a remark. If not set, the remark is optional. */
  missingRemarkError?: string
  /** Maximum length of the remark. Default: 200. */
  maxlength?: number
  successMessage?: string
}
