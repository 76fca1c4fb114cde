import type { LogEntry } from '../../src/types/common'

export type StoredLogEntry = Omit<LogEntry, 'operator'> & { table: string, busi_id: number, operator_id: number }

/** Creates log entries for the creation of each record, and for its approval or rejection. */
export function createLog(tables: Record<string, { id: number, created_at?: string, create_user_id?: number, audit_time?: string }[]>) {
  return Object.entries(tables)
    .flatMap(([table, rows]) => rows.flatMap(({ id, created_at = '', create_user_id = 1, audit_time }): StoredLogEntry[] => [
      { table, busi_id: id, created_at, operation_name: '新增', content: '', operator_id: create_user_id },
      ...(audit_time ? [{ table, busi_id: id, created_at: audit_time, operation_name: '审核', content: '', operator_id: 1 }] : []),
    ]))
}
