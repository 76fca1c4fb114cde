import type { LogEntry, StoredRecord } from '../../src/types/common'
import type { Store } from '../records'
import { rejectRequest } from './requestError'
import type { Operation, Operations } from './operation'
import type { Context } from './context'
import type { Params } from './params'
import { addFieldDefinitions, readFieldValues } from './extensionFields'
import { filterRows, paginate, removeCommonParams, sortRows } from './query'
import { registerModule } from './registry'
import { isInScope } from './scope'
import { notifyApprovers, notifyCreator } from './notify'
import type { ApprovalSettings } from './notify'
import { formatDay } from './time'

type Row = StoredRecord & Record<string, any>
type Table = { [K in keyof Store]: Store[K] extends StoredRecord[] ? K : never }[keyof Store]

interface Options<R> {
  /** Keys or paths in which lists search for the keyword, such as "customer.name". Default: name and code. */
  search?: string[]
  /** Module whose extension fields the records have. Default: the name of the table. */
  module?: string
  /** Prefix of the generated code of new records. Default: no code is generated. */
  codePrefix?: string
  /** Name of the first log entry of a record. Default: "新增". */
  firstLogEntry?: string
  /** Returns what responses add to the stored record, such as linked records and the names of statuses. */
  describe?: (row: R, context: Context) => object
  /** Returns what only the detail response adds. */
  detail?: (row: R, context: Context) => object
  /**
   * Permission to view the records. Its scope decides whether users see all records, those of their teams, or only
   * their own. Default: users see all records.
   */
  permission?: string
  /**
   * Returns the IDs of the users to whom a record belongs. All users see a record without owners. Default: the creator.
   */
  owners?: (row: R, context: Context) => (number | null | undefined)[]
  /** Set if records have to be approved. Default: no approval. */
  approval?: ApprovalSettings
  /** Further conditions for lists. Parameters that match a key of the record are already applied. */
  filter?: (row: R, params: Params, context: Context) => boolean
  /** Returns the values to store. Default: all values of the form. */
  toStored?: (values: Params, context: Context, stored?: R) => object
  /** Called after a new or changed record was stored. Can still change this record or others. */
  afterSave?: (row: R, context: Context) => void
}

export type Entity = ReturnType<typeof entity>

/** Adds an entry to the log of a record. `operator_id` is 0 for customers, who don't have an account. */
export function writeLog(
  { store, session, now }: Context,
  table: string,
  busi_id: number,
  operation_name: string,
  content = '',
  more: Pick<LogEntry, 'operation' | 'busi_type'> = {},
) {
  store.log.push({ table, busi_id, created_at: now(), operation_name, content, ...more, operator_id: session?.user_id ?? 0 })
}

/** Returns the log of a record, newest entry first. */
export function getLog(store: Store, table: string, id: unknown) {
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
  const {
    search = ['name', 'code'],
    module = table,
    codePrefix,
    firstLogEntry = '新增',
    describe,
    detail,
    filter,
    toStored,
    afterSave,
    permission,
    owners = row => [row.create_user_id],
    approval,
  } = options as Options<Row>

  function canView(row: Row, context: Context) {
    const ownerIds = permission && context.session ? owners(row, context).filter(Boolean) : []
    return !ownerIds.length || isInScope(context, permission!, ownerIds)
  }

  /** Returns the stored records that the user may see, oldest first. */
  function getRows(context: Context) {
    const { store, enterpriseId } = context
    return (store[table] as Row[]).filter(row =>
      row.del !== 1 && (row.enterprise_id ?? enterpriseId) === enterpriseId && canView(row, context))
  }

  const toResponse = (context: Context, row: Row): Row => ({
    ...row,
    ...(row.fieldValueList && { fieldValueList: addFieldDefinitions(context, module, row.fieldValueList) }),
    ...describe?.(row, context),
  })

  const find = (context: Context, id: unknown = context.params.id): Row =>
    getRows(context).find(row => row.id === Number(id)) ?? rejectRequest('记录不存在或已被删除', '005')

  /** Returns all records that the user may see, as responses contain them, newest first. */
  const getAll = (context: Context) => getRows(context).reverse().map(row => toResponse(context, row))

  /** Returns the records that match the filter, sorted as requested. */
  const select = (context: Context, params = context.params) =>
    sortRows(filterRows(getAll(context), params, search).filter(row => !filter || filter(row, params, context)), params)

  /** Reads the values of a form. Converts IDs to numbers, because the app sends some of them as strings. */
  const readValues = (context: Context, stored?: Row) => {
    const params = removeCommonParams(context.params)
    const values = Object.entries(params)
      .filter(([key]) => !/^[ei]___/.test(key))
      .map(([key, value]) => [key, key.endsWith('_id') && typeof value === 'string' ? Number(value) || null : value])
    const form = Object.fromEntries(values)
    return {
      ...(toStored?.(form, context, stored) ?? form),
      fieldValueList: readFieldValues(context, module, params, stored?.fieldValueList),
    }
  }

  const createSwitch = (is_enable: 1 | 2, name: string): Operation => (context) => {
    const row = find(context)
    row.is_enable = is_enable
    writeLog(context, table, row.id, name)
    return { data: true }
  }

  const self = {
    table,
    search,
    getRows,
    find,
    getAll,
    select,
    toResponse,
    approval,
    list: (context => paginate(select(context), context.params)) as Operation,
    detail: ((context) => {
      const row = find(context)
      return { data: { ...toResponse(context, row), ...detail?.(row, context) } }
    }) as Operation,
    add: ((context) => {
      const { store, now, enterpriseId, user } = context
      const id = Math.max(0, ...(store[table] as Row[]).map(row => row.id)) + 1
      const row: Row = {
        is_enable: 1,
        ...readValues(context),
        id,
        enterprise_id: enterpriseId,
        del: 2,
        created_at: now(),
        updated_at: now(),
        create_user_id: user.id,
      }
      if (codePrefix)
        row.code ||= `${codePrefix}${formatDay(new Date()).replaceAll('-', '')}${String(id).padStart(3, '0')}`
      ;(store[table] as Row[]).push(row)
      afterSave?.(row, context)
      writeLog(context, table, id, firstLogEntry)
      if (approval)
        notifyApprovers(context, approval, row)
      return { data: toResponse(context, row) }
    }) as Operation,
    edit: ((context) => {
      const row = find(context)
      Object.assign(row, readValues(context, row), { updated_at: context.now() })
      afterSave?.(row, context)
      writeLog(context, table, row.id, '修改')
      if (approval)
        notifyApprovers(context, approval, row)
      return { data: toResponse(context, row) }
    }) as Operation,
    del: ((context) => {
      find(context).del = 1
      return {}
    }) as Operation,
    enable: createSwitch(1, '启用'),
    disable: createSwitch(2, '禁用'),
    remark: ((context) => {
      const row = find(context)
      row.remark = context.params.remark
      writeLog(context, table, row.id, '动态', row.remark)
      return {}
    }) as Operation,
    /** Unlike in lists, the app expects the rows in `data.data`. */
    log: (context => ({
      data: paginate(getLog(context.store, table, context.params.busi_id ?? context.params.id), context.params),
    })) as Operation,
  }
  registerModule(module, self)
  return self
}

/** Creates the operation that approves or rejects a record. */
export function audit({ table, find, toResponse, ...rest }: Entity): Operation {
  const approval = rest.approval!
  const { key } = approval
  return (context) => {
    const row = find(context)
    const { [key]: status, audit_remark = '' } = context.params
    Object.assign(row, { [key]: Number(status), audit_remark, audit_user_id: context.user.id, audit_time: context.now() })
    const decision = toResponse(context, row)[`${key}_name`]
    writeLog(context, table, row.id, '审核', audit_remark, { operation: decision })
    notifyCreator(context, approval, row, decision, audit_remark)
    return {}
  }
}

/** Wraps an operation so that it only accepts records with these statuses. Otherwise, the user is asked to reload. */
export function requireStatus({ find }: Entity, key: string, statuses: number[], operation: Operation): Operation {
  return context => statuses.includes(find(context)[key]) ? operation(context) : rejectRequest('记录状态已改变，请刷新后再试')
}

const standardOperations = ['list', 'detail', 'add', 'edit', 'del', 'enable', 'disable', 'log'] as const

/** Returns the usual operations under one path: `/customer/list`, `/customer/detail` and so on. */
export function crud(path: string, operations: Record<typeof standardOperations[number], Operation>): Operations {
  return Object.fromEntries(standardOperations.map(name => [`${path}/${name}`, operations[name]]))
}
