import type { LogEntry, StoredRecord } from '../../src/types/common'
import type { Store } from '../records'
import { refuse } from './refusal'
import type { Answer, Answers } from './answer'
import type { Context } from './context'
import type { Params } from './files'
import { describeFieldValues, takeFieldValues } from './extensionFields'
import { filterRows, ownParams, page, sortRows } from './query'
import { register } from './registry'
import { covers } from './scope'
import { askAuditors, tellAuthor } from './tell'
import type { Audited } from './tell'
import { dayText } from './time'

type Row = StoredRecord & Record<string, any>
type Table = { [K in keyof Store]: Store[K] extends StoredRecord[] ? K : never }[keyof Store]

interface Options<R> {
  /** Keys or paths in which the keyword is searched, such as "customer.name". Default: name and code. */
  search?: string[]
  /** Module whose extension fields the records have. Default: the name of the table. */
  module?: string
  /** Prefix of the generated code of new records. Default: no code is generated. */
  codePrefix?: string
  /** Name of the first log entry of a record. Default: "新增". */
  opening?: string
  /** Returns what responses add to the stored record, such as linked records and the names of statuses. */
  describe?: (row: R, context: Context) => object
  /** Returns what only the detail response adds. */
  detail?: (row: R, context: Context) => object
  /**
   * Permission to view the records. Its scope decides whether users see all records, those of their teams, or only
   * their own. Default: users see all records.
   */
  right?: string
  /**
   * Returns the IDs of the users to whom a record belongs. All users see records without owners. Default: the creator.
   */
  owners?: (row: R, context: Context) => (number | null | undefined)[]
  audited?: Audited
  /** Further conditions for lists. Parameters that match a key of the record are already applied. */
  filter?: (row: R, params: Params, context: Context) => boolean
  /** Returns the values to store. Default: all values of the form. */
  save?: (values: Params, context: Context, before?: R) => object
  /** Called after a new or changed record was stored, to update other records. */
  saved?: (row: R, context: Context) => void
}

export type Entity = ReturnType<typeof entity>

/** Adds an entry to the log of a record. The operator is 0 if a customer without an account did it. */
export function writeLog({ store, session, now }: Context, table: string, busi_id: number, operation_name: string, content = '', more: Pick<LogEntry, 'operation' | 'busi_type'> = {}) {
  store.log.push({ table, busi_id, created_at: now(), operation_name, content, ...more, operator_id: session?.user_id ?? 0 })
}

/** Returns the log of a record, newest entry first. */
export function logOf(store: Store, table: string, id: unknown) {
  return store.log
    .filter(entry => entry.table === table && entry.busi_id === Number(id))
    .map(({ table, busi_id, operator_id, ...entry }) => {
      const operator = store.user.find(user => user.id === operator_id)
      return { ...entry, operator: operator && { id: operator.id, real_name: operator.real_name, avatar: operator.avatar } }
    })
    .reverse()
}

/** Creates the usual operations for the records of a table, such as list, detail, add and edit. */
export function entity<T extends Table>(table: T, options: Options<Store[T][number]> = {}) {
  const { search = ['name', 'code'], module = table, codePrefix, opening = '新增', describe, detail, filter, save, saved, right, owners = row => [row.create_user_id], audited } = options as Options<Row>

  function isSeen(row: Row, context: Context) {
    const people = right && context.session ? owners(row, context).filter(Boolean) : []
    return !people.length || covers(context, right!, people)
  }

  function rows(context: Context) {
    const { store, enterpriseId } = context
    return (store[table] as Row[]).filter(row => row.del !== 1 && (row.enterprise_id ?? enterpriseId) === enterpriseId && isSeen(row, context))
  }

  const show = (context: Context, row: Row): Row => ({
    ...row,
    ...(row.fieldValueList && { fieldValueList: describeFieldValues(context, module, row.fieldValueList) }),
    ...describe?.(row, context),
  })

  const find = (context: Context, id: unknown = context.params.id): Row =>
    rows(context).find(row => row.id === Number(id)) ?? refuse('记录不存在或已被删除', '005')

  /** Returns all records that the user may see, as responses contain them, newest first. */
  const all = (context: Context) => rows(context).reverse().map(row => show(context, row))

  const select = (context: Context, params = context.params) =>
    sortRows(filterRows(all(context), params, search).filter(row => !filter || filter(row, params, context)), params)

  const takeValues = (context: Context, before?: Row) => {
    const params = ownParams(context.params)
    const values = Object.entries(params)
      .filter(([key]) => !/^[ei]___/.test(key))
      .map(([key, value]) => [key, key.endsWith('_id') && typeof value === 'string' ? Number(value) || null : value])
    const form = Object.fromEntries(values)
    return { ...(save?.(form, context, before) ?? form), fieldValueList: takeFieldValues(context, module, params, before?.fieldValueList) }
  }

  const switchTo = (is_enable: 1 | 2, name: string): Answer => (context) => {
    const row = find(context)
    row.is_enable = is_enable
    writeLog(context, table, row.id, name)
    return { data: true }
  }

  const self = {
    table,
    search,
    rows,
    find,
    all,
    select,
    show,
    audited,
    list: (context => page(select(context), context.params)) as Answer,
    detail: ((context) => {
      const row = find(context)
      return { data: { ...show(context, row), ...detail?.(row, context) } }
    }) as Answer,
    add: ((context) => {
      const { store, now, enterpriseId, user } = context
      const id = Math.max(0, ...(store[table] as Row[]).map(row => row.id)) + 1
      const row: Row = { is_enable: 1, ...takeValues(context), id, enterprise_id: enterpriseId, del: 2, created_at: now(), updated_at: now(), create_user_id: user.id }
      if (codePrefix)
        row.code ||= `${codePrefix}${dayText(new Date()).replaceAll('-', '')}${String(id).padStart(3, '0')}`
      ;(store[table] as Row[]).push(row)
      saved?.(row, context)
      writeLog(context, table, id, opening)
      if (audited)
        askAuditors(context, audited, row)
      return { data: show(context, row) }
    }) as Answer,
    edit: ((context) => {
      const row = find(context)
      Object.assign(row, takeValues(context, row), { updated_at: context.now() })
      saved?.(row, context)
      writeLog(context, table, row.id, '修改')
      if (audited)
        askAuditors(context, audited, row)
      return { data: show(context, row) }
    }) as Answer,
    del: ((context) => {
      find(context).del = 1
      return {}
    }) as Answer,
    enable: switchTo(1, '启用'),
    disable: switchTo(2, '禁用'),
    remark: ((context) => {
      const row = find(context)
      row.remark = context.params.remark
      writeLog(context, table, row.id, '动态', row.remark)
      return {}
    }) as Answer,
    /** Unlike in lists, the app expects the rows in `data.data`. */
    log: (context => ({ data: page(logOf(context.store, table, context.params.busi_id ?? context.params.id), context.params) })) as Answer,
  }
  register(module, self)
  return self
}

/** Creates the operation that approves or rejects a record. */
export function audit({ table, find, show, ...entity }: Entity): Answer {
  const audited = entity.audited!
  const { key } = audited
  return (context) => {
    const row = find(context)
    const { [key]: state, audit_remark = '' } = context.params
    Object.assign(row, { [key]: Number(state), audit_remark, audit_user_id: context.user.id, audit_time: context.now() })
    const decision = show(context, row)[`${key}_name`]
    writeLog(context, table, row.id, '审核', audit_remark, { operation: decision })
    tellAuthor(context, audited, row, decision, audit_remark)
    return {}
  }
}

/** Wraps an operation so that it only accepts records in these states. Otherwise, the user has to reload. */
export function inState({ find }: Entity, key: string, states: number[], answer: Answer): Answer {
  return context => states.includes(find(context)[key]) ? answer(context) : refuse('记录状态已改变，请刷新后再试')
}

const usual = ['list', 'detail', 'add', 'edit', 'del', 'enable', 'disable', 'log'] as const

/** Returns the usual operations under one path: `/customer/list`, `/customer/detail` and so on. */
export function crud(path: string, answers: Record<typeof usual[number], Answer>): Answers {
  return Object.fromEntries(usual.map(name => [`${path}/${name}`, answers[name]]))
}
