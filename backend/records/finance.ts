/*
 * Derives incomes, expenses, invoice requests and sales expenses from the approved contracts it is
 * given. One list, contractPerRecord, drives the first three, and small index functions decide
 * age, status and approval details so that these agree within a record. Sales expenses use their
 * own count and dates but share the same status pattern. The contracts must therefore exist before
 * this runs, and at least one taxed, approved contract must belong to the busy customer.
 */
import { crm } from '../../src/enums/crm'
import type { FileRecord, NamedOption } from '../../src/types/common'
import type { CustomerContract, CustomerFinancier, CustomerInvoice, SalesExpense } from '../../src/types/crm'
import { dateDaysAgo, timeDaysAgo } from '../core/time'
import { getImageUrl } from '../images/index'
import { busyCustomerId } from './customers'
import { createOptionValue, createTextValue } from './fields'

/** Statuses of sales expenses. The income and expenses of contracts, and invoice requests, have the same codes. */
const { PASS, REJECT, WAIT } = crm.AUDIT_STATUS
/**
 * Settlement is separate from approval: an approved sales expense can still be unsettled.
 */
const { NOT_SETTLE, ALREADY_SETTLE } = crm.SALES_SETTLE_STATUS

/**
 * The position plus 1 is the `type_id` of a sales expense and the ID in `sales_expense_type`, so
 * reordering the names changes the type of existing expenses.
 */
const expenseTypes = ['差旅费', '业务招待费', '展会费用', '样品与礼品', '运输与搬运']
/**
 * Used for every fifth income, starting with the first, so that lists and detail pages also meet a
 * long remark.
 */
const longRemark = '客户要求分三次付款：合同签订后付三成，设备进场验收付六成，余款在质保期满后付清；本次为第二笔，对方财务月底统一排款，请提前五个工作日寄出发票原件并电话确认收件'

/**
 * `id` also varies the file size, so file 500 has 48,500 bytes. Callers keep their IDs in separate
 * ranges: from 1 and 500 for invoices, from 1000 and 1500 for sales expenses.
 */
function createFile(id: number, original_name: string, name: string): FileRecord {
  return { id, url: `/img/${name}.png`, full_url: getImageUrl(name), original_name, file_size: 48_000 + id }
}

/** Creates the financial records of approved contracts. Many belong to `busyCustomerId`. */
export function seedFinance(contracts: CustomerContract[]) {
  // Contracts with any other status get no financial records at all.
  const approved = contracts.filter(({ status }) => status === crm.CONTRACT_STATUS.PASS.v)
  // It must be taxed, because its 18 repeats below also have to pass the `has_tax` filter for
  // invoice requests. If no contract matched, the repeats would be undefined and reading their
  // `id` would throw.
  const busyContract = approved.find(({ customer_id, has_tax }) => customer_id === busyCustomerId && has_tax === 1)!
  /** Each entry gets an income, an expense and, if the contract is taxed, an invoice request. */
  const contractPerRecord = [...approved, ...Array.from({ length: 18 }, () => busyContract)]
  // Ages drop by 10 days per record until the second term is larger, then by 1 day, so later
  // records are newer and none lies in the future. With 50 entries, index 0 gives 400 days, index
  // 39 gives 12 (not 10) and index 49 gives 2. Decisions are dated one day after creation, which
  // still fits.
  const getAgeInDays = (index: number) => Math.max(400 - index * 10, contractPerRecord.length + 1 - index)
  /** Returns the approval status of a record. The first records are approved. */
  const getStatus = (index: number) => index < 6 ? PASS.v : ([PASS.v, WAIT.v, PASS.v, REJECT.v] as const)[index % 4]
  /** Returns who approved or rejected a record, and when. */
  const getDecision = (index: number, daysAgo = getAgeInDays(index) - 1) => getStatus(index) === WAIT.v
    ? {}
    : {
        audit_user_id: 12,
        audit_time: timeDaysAgo(daysAgo, '11:20'),
        audit_remark: getStatus(index) === REJECT.v ? '金额与回单不符，请核对' : '',
      }

  // Two rows per entry, with interleaved IDs: entry 0 creates income 1 and expense 2, entry 1
  // creates 3 and 4.
  const customer_financier = contractPerRecord.flatMap((contract, index): CustomerFinancier[] => {
    // Values that the income and the expense have in common. `createOptionValue(31, …)` cycles
    // through the three payment methods.
    const row = {
      enterprise_id: 1,
      contract_id: contract.id,
      customer_id: contract.customer_id,
      create_user_id: index % 3 + 2,
      created_at: timeDaysAgo(getAgeInDays(index), '10:40'),
      fieldValueList: [createOptionValue(31, index % 3 + 1)],
      del: 2 as const,
    }
    // The first entries, one per approved contract, are advance payments with the contract's own
    // advance; the repeats get made-up amounts. The expense takes status and decision from `index
    // + 1`, so the two rows can differ: at index 6 the income is approved and the expense is
    // rejected.
    return [
      { ...row, id: index * 2 + 1, direction: 1, is_advance: index < approved.length ? 1 : 2, money: index < approved.length ? contract.advance : 1280.5 + index, remark: index % 5 ? '' : longRemark, status: getStatus(index), ...getDecision(index) },
      { ...row, id: index * 2 + 2, direction: 2, is_advance: 2, money: 1200 + index * 150.25, remark: '吊装与运输', status: getStatus(index + 1), ...getDecision(index + 1) },
    ]
  })

  // `index` counts taxed contracts only, so the status and dates of a request can differ from
  // those of the income created for the same contract.
  const customer_invoice = contractPerRecord.filter(({ has_tax }) => has_tax === 1).map((contract, index): CustomerInvoice => {
    // Kept in a variable because the remark, the attachments, the handler's fields and the audit
    // details all depend on it.
    const status = getStatus(index)
    // The amount is a tenth of the contract rounded to a whole number, so 386,000 gives 38,600.
    // Spreading `false` adds nothing, which leaves a waiting request without audit fields.
    return {
      id: index + 1,
      enterprise_id: 1,
      customer_contract_id: contract.id,
      customer_id: contract.customer_id,
      money: Math.round(contract.money * 0.1),
      status,
      apply_user_id: index % 3 + 2,
      apply_remark: index % 3 ? '' : '请开增值税专用发票，寄到客户财务部',
      invoice_info_attachments: index % 4 ? [] : [createFile(index + 1, '开票资料.png', 'documents/invoice')],
      applyFieldValue: [createOptionValue(33, index % 2 + 1), createTextValue(34, '91320500MA1X0000XY')],
      ...(status !== WAIT.v && { audit_user_id: 12, audit_time: timeDaysAgo(getAgeInDays(index) - 1, '15:10') }),
      handler_remark: status === REJECT.v ? '税号与客户名称不一致，请核对后重新申请' : '',
      invoice_attachments: status === PASS.v && index % 2 ? [createFile(500 + index, '电子发票.png', 'documents/invoice')] : [],
      handlerFieldValue: status === PASS.v
        ? [createTextValue(35, `0443${10000000 + index * 37}`), createTextValue(36, dateDaysAgo(getAgeInDays(index) - 1))]
        : [],
      created_at: timeDaysAgo(getAgeInDays(index), '09:15'),
      del: 2,
    }
  })

  // With 36 entries the dates run from 72 days ago to 2 days ago in steps of 2. More entries would
  // reach today at index 36 and then the future.
  const sales_expense = Array.from({ length: 36 }, (_, index): SalesExpense => {
    // Odd entries go to the busy contract, even ones cycle through the approved contracts.
    const contract = index % 2 ? busyContract : approved[index % approved.length]
    const audit_status = getStatus(index)
    // Only approved expenses can be settled. Index 12 qualifies: it was spent 48 days ago,
    // approved 47 days ago and settled 46 days ago. Index 9 is still waiting, so it isn't settled.
    const isSettled = audit_status === PASS.v && index % 3 === 0
    // Every sixth expense has no contract but keeps the customer, which covers costs that belong
    // to a customer alone.
    return {
      id: index + 1,
      enterprise_id: 1,
      customer_id: contract.customer_id,
      customer_contract_id: index % 6 ? contract.id : null,
      expenses_date: dateDaysAgo(72 - index * 2),
      type_id: index % expenseTypes.length + 1,
      money: 86.5 + index * 73.25,
      remark: ['拜访客户往返高铁与市内交通', '', '陪同参观样机'][index % 3],
      attachments: index % 3 ? [] : [createFile(1000 + index, '票据.png', 'documents/receipt')],
      audit_status,
      ...getDecision(index, Math.max(0, 71 - index * 2)),
      settle_status: isSettled ? ALREADY_SETTLE.v : NOT_SETTLE.v,
      ...(isSettled && {
        settle_user_id: 12,
        settle_time: timeDaysAgo(Math.max(0, 70 - index * 2), '16:45'),
        settle_remark: '已转账',
        settle_attachments: [createFile(1500 + index, '回单.png', 'documents/receipt')],
      }),
      create_user_id: index % 3 + 2,
      created_at: timeDaysAgo(72 - index * 2, '18:05'),
      fieldValueList: [createTextValue(37, '周子昂、吴佳怡')],
      del: 2,
    }
  })

  // The keys become table names, because the caller spreads this object into the store.
  return {
    customer_financier,
    customer_invoice,
    sales_expense,
    sales_expense_type: expenseTypes.map((name, index): NamedOption => ({ id: index + 1, name })),
  }
}
