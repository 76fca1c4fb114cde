import { crm } from '../../src/enums/crm'
import { display } from '../../src/enums/display'
import type { InvoiceCounts, SalesExpenseCounts } from '../../src/types/crm'
import { guarded } from '../core/operation'
import { rejectRequest } from '../core/requestError'
import type { Operation, Operations } from '../core/operation'
import type { Context } from '../core/context'
import type { Params } from '../core/params'
import { audit, crud, entity, getLog, requireStatus, writeLog } from '../core/entity'
import { addFieldDefinitions, getFieldDefinitions, readFieldValues } from '../core/extensionFields'
import { nameOnly } from '../core/names'
import { paginate } from '../core/query'
import { notifyCreator } from '../core/notify'
import { getUserSummary } from './people'

const { GREEN, RED, ORANGE } = display.TAG_COLOR

/** Approval statuses of all records in this file. Only the names of the statuses differ. */
const [approved, rejected, pending] = [1, 2, 3] as const
/** Values of `status_tag_class` and `status_color` by status. */
const statusColors = { [approved]: [GREEN.v, '#00A578'], [rejected]: [RED.v, '#EE0A24'], [pending]: [ORANGE.v, '#FF976A'] } as const
const { NOT_SETTLE, ALREADY_SETTLE } = crm.SALES_SETTLE_STATUS

function getStatusName(group: Record<string, { v: unknown, name: string }>, status: number) {
  return Object.values(group).find(({ v }) => v === status)?.name
}

/** Returns the customer and the contract of a record, its creator, and the user who approved or rejected it. */
function describeParties(
  { store }: Context,
  row: { customer_id: number, contract_id: number | null, create_user_id?: number, audit_user_id?: number | null },
) {
  const customer = store.customer.find(({ id }) => id === row.customer_id)
  const contract = store.customer_contract.find(({ id }) => id === row.contract_id)
  return {
    customer: customer ? { id: customer.id, name: customer.name } : null,
    customer_contract: contract ? { id: contract.id, code: contract.code, money: contract.money } : null,
    create_user: getUserSummary(store, row.create_user_id),
    audit_user: getUserSummary(store, row.audit_user_id),
  }
}

function getContract({ store }: Context, contractId: unknown) {
  return store.customer_contract.find(({ id, del }) => id === Number(contractId) && del !== 1) ?? rejectRequest('合同不存在或已被删除')
}

const financier = entity('customer_financier', {
  search: ['customer.name', 'customer_contract.code'],
  permission: 'customerFinancier.view',
  approval: {
    permission: 'customerFinancier.audit',
    key: 'status',
    pendingStatus: pending,
    name: '合同收支',
    page: '/packageCRM/financier/Detail',
  },
  describe: (row, context) => {
    const isIncome = row.direction === 1
    return {
      ...describeParties(context, row),
      direction_name: isIncome ? '收入' : '支出',
      direction_tag_class: isIncome ? GREEN.v : RED.v,
      direction_color: isIncome ? '#00A578' : '#EE0A24',
      status_name: getStatusName(crm.CONTRACT_FINANCIER_STATUS, row.status),
      status_tag_class: statusColors[row.status][0],
      status_color: statusColors[row.status][1],
    }
  },
  detail: (row, { store }) => ({ log_list: getLog(store, 'customer_financier', row.id) }),
  toStored: ({ contract_id, money, remark = '' }, context, stored) => ({
    ...(!stored && {
      contract_id,
      customer_id: getContract(context, contract_id).customer_id,
      direction: context.path.endsWith('/income') ? 1 : 2,
      is_advance: 2,
    }),
    money: Number(money),
    remark,
    status: pending,
  }),
})

/** Modules of the extension fields of an invoice request: for the applicant and for the accountant. */
const applyModule = 'customer_invoice_apply'
const handlerModule = 'customer_invoice_handler'

const invoice = entity('customer_invoice', {
  search: ['customer.name', 'customer_contract.code'],
  firstLogEntry: '开票申请',
  permission: 'customerInvoice.view',
  owners: ({ apply_user_id }) => [apply_user_id],
  approval: {
    permission: 'customerInvoice.handler',
    key: 'status',
    pendingStatus: pending,
    name: '开票申请',
    page: '/packageCRM/invoice/Detail',
  },
  describe: (row, context) => {
    const { create_user, ...parties } = describeParties(context, { ...row, contract_id: row.customer_contract_id })
    const applyFieldValue = addFieldDefinitions(context, applyModule, row.applyFieldValue)
    const handlerFieldValue = addFieldDefinitions(context, handlerModule, row.handlerFieldValue)
    return {
      ...parties,
      apply_user: getUserSummary(context.store, row.apply_user_id),
      status_name: getStatusName(crm.CUSTOM_INVOICE_STATUS, row.status),
      status_tag_class: statusColors[row.status][0],
      applyFieldValue,
      handlerFieldValue,
      fieldValueList: [...applyFieldValue, ...handlerFieldValue],
    }
  },
  detail: (row, context) => ({
    applyFieldList: getFieldDefinitions(context, applyModule),
    handlerFieldList: getFieldDefinitions(context, handlerModule),
    log_list: getLog(context.store, 'customer_invoice', row.id),
  }),
  /** Also used when a rejected request is submitted again, so it removes the remark of the last decision. */
  toStored: ({ customer_contract_id, money, apply_remark = '', attachment_list }, context, stored) => ({
    ...(!stored && {
      customer_contract_id,
      customer_id: getContract(context, customer_contract_id).customer_id,
      apply_user_id: context.user.id,
      invoice_attachments: [],
      handlerFieldValue: [],
    }),
    money: Number(money),
    apply_remark,
    invoice_info_attachments: attachment_list || [],
    applyFieldValue: readFieldValues(context, applyModule, context.params, stored?.applyFieldValue),
    handler_remark: '',
    status: pending,
  }),
})

const finishOrReject: Operation = (context) => {
  const { params, user, now } = context
  const row = invoice.find(context)
  const isFinished = Number(params.status) === approved
  Object.assign(row, {
    status: isFinished ? approved : rejected,
    handler_remark: params.handler_remark ?? '',
    invoice_attachments: params.attachment_list || [],
    handlerFieldValue: readFieldValues(context, handlerModule, params, row.handlerFieldValue),
    audit_user_id: user.id,
    audit_time: now(),
  })
  const decision = isFinished ? '开票完毕' : '退回申请'
  writeLog(context, 'customer_invoice', row.id, decision, row.handler_remark)
  notifyCreator(context, invoice.approval!, { ...row, create_user_id: row.apply_user_id }, decision, row.handler_remark)
  return {}
}

const expense = entity('sales_expense', {
  search: ['customer.name', 'create_user.real_name', 'customer_contract.code'],
  permission: 'salesExpense.view',
  approval: {
    permission: 'salesExpense.audit',
    key: 'audit_status',
    pendingStatus: pending,
    name: '销售费用',
    page: '/packageCRM/salesExpense/Detail',
  },
  describe: (row, context) => {
    const { store } = context
    return {
      ...describeParties(context, { ...row, contract_id: row.customer_contract_id }),
      type: nameOnly(store.sales_expense_type.find(({ id }) => id === row.type_id)),
      audit_status_name: getStatusName(crm.AUDIT_STATUS, row.audit_status),
      audit_status_tag_class: statusColors[row.audit_status][0],
      settle_status_name: getStatusName(crm.SALES_SETTLE_STATUS, row.settle_status),
      settle_status_tag_class: row.settle_status === ALREADY_SETTLE.v ? GREEN.v : ORANGE.v,
      settle_user: getUserSummary(store, row.settle_user_id),
    }
  },
  detail: (row, { store }) => ({ log_list: getLog(store, 'sales_expense', row.id) }),
  toStored: ({ customer_id, customer_contract_id, expenses_date, type_id, money, remark = '', attachments }) => ({
    customer_id: Number(customer_id),
    customer_contract_id: Number(customer_contract_id) || null,
    expenses_date,
    type_id: Number(type_id),
    money: Number(money),
    remark,
    attachments: attachments || [],
    audit_status: pending,
    settle_status: NOT_SETTLE.v,
  }),
})

const settle: Operation = (context) => {
  const { params: { settle_status, settle_remark = '', attachment_list }, user, now } = context
  const row = expense.find(context)
  Object.assign(row, {
    settle_status: Number(settle_status),
    settle_remark,
    settle_attachments: attachment_list || [],
    settle_user_id: user.id,
    settle_time: now(),
  })
  writeLog(context, 'sales_expense', row.id, '结算', settle_remark, { operation: expense.toResponse(context, row).settle_status_name })
  return {}
}

/**
 * Creates the operation that counts the records of each tab. It ignores the status filters of the request, because the
 * app shows the counts of all tabs.
 */
function createCounter<C extends Record<string, number>>(
  records: { select: typeof expense.select },
  tabs: Record<keyof C, Params>,
): Operation {
  return (context) => {
    const rows = records.select(context, { ...context.params, status: undefined, audit_status: undefined, settle_status: undefined })
    return {
      data: Object.fromEntries(Object.entries(tabs).map(([tab, conditions]) =>
        [tab, rows.filter(row => Object.entries(conditions as Params).every(([key, value]) => row[key] === value)).length])),
    }
  }
}

export const operations: Operations = {
  ...crud('/customer_financier', financier),
  // `ContractEntries.vue` sends status 0 to request records with any status.
  '/customer_financier/list': context =>
    paginate(financier.select(context, { ...context.params, status: Number(context.params.status) || undefined }), context.params),
  '/customer_financier/income': guarded('customerFinancier.income', financier.add),
  '/customer_financier/expend': guarded('customerFinancier.expend', financier.add),
  '/customer_financier/edit': guarded('customerFinancier.edit', requireStatus(financier, 'status', [rejected, pending], financier.edit)),
  '/customer_financier/del': guarded('customerFinancier.del', requireStatus(financier, 'status', [rejected, pending], financier.del)),
  '/customer_financier/audit': guarded('customerFinancier.audit', requireStatus(financier, 'status', [pending], audit(financier))),

  ...crud('/customer_invoice', invoice),
  '/customer_invoice/add': guarded('customerInvoice.apply', context =>
    getContract(context, context.params.customer_contract_id).has_tax === 1
      ? invoice.add(context)
      : rejectRequest('当前合同不含税，无法申请开票。')),
  '/customer_invoice/re_apply': guarded('customerInvoice.apply', requireStatus(invoice, 'status', [rejected], invoice.edit)),
  '/customer_invoice/del': guarded('customerInvoice.apply', requireStatus(invoice, 'status', [rejected], invoice.del)),
  '/customer_invoice/finish_or_reject': guarded(
    'customerInvoice.handler',
    requireStatus(invoice, 'status', [approved, pending], finishOrReject),
  ),
  '/customer_invoice/status_statistics': createCounter<InvoiceCounts>(invoice, {
    total: {},
    wait: { status: pending },
    finish: { status: approved },
    reject: { status: rejected },
  }),

  ...crud('/sales_expense', expense),
  '/sales_expense/add': guarded('salesExpense.manage', expense.add),
  '/sales_expense/edit': guarded('salesExpense.manage', requireStatus(expense, 'audit_status', [rejected], expense.edit)),
  '/sales_expense/del': guarded('salesExpense.del', requireStatus(expense, 'audit_status', [rejected, pending], expense.del)),
  '/sales_expense/audit': guarded('salesExpense.audit', requireStatus(expense, 'settle_status', [NOT_SETTLE.v], audit(expense))),
  '/sales_expense/settle': guarded('salesExpense.settle', requireStatus(expense, 'audit_status', [approved], settle)),
  '/sales_expense/status_statistics': createCounter<SalesExpenseCounts>(expense, {
    audit_pass: { audit_status: approved },
    wait_audit: { audit_status: pending },
    audit_reject: { audit_status: rejected },
    not_settle: { settle_status: NOT_SETTLE.v },
    already_settle: { settle_status: ALREADY_SETTLE.v },
  }),
}
