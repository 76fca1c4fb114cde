import { contractQuotationBillAudit, customerContractAudit } from '@/api/customerContract'
import { customerFinancierAudit } from '@/api/customerFinancier'
import { salesAudit } from '@/api/salesExpense'
import type { Audit } from '@/components/record/audit'
import { Enums } from '@/enums'
import { IsEditBack } from '@/state/changes'

/**
 * Returns a function that sends a decision, for example on an income or an invoice, and then reports contracts as
 * changed, because their totals depend on it.
 */
export function withContractReload<P>(send: (decision: P) => Promise<unknown>) {
  return async (decision: P) => {
    await send(decision)
    IsEditBack('customer_contract')
  }
}

/** Settings of the approval pages. Each kind of record has its own status codes. */
export const audits = {
  customer_contract: {
    kind: 'customer_contract',
    send: customerContractAudit,
    pass: { status: Enums.CONTRACT_STATUS.PASS.v },
    reject: { status: Enums.CONTRACT_STATUS.REJECT.v },
    tabs: ['合同', '日志'],
    remarkTitle: '审核备注',
    missingRemarkError: '退回-请填写备注',
    successMessage: '提交成功',
  },
  contract_quotation_bill: {
    kind: 'contract_quotation_bill',
    send: ({ audit_remark, ...decision }) => contractQuotationBillAudit(audit_remark ? { ...decision, audit_remark } : decision),
    pass: { audit_status: Enums.CONTRACT_QUOTATION_STATUS_TYPE.PASS.v },
    reject: { audit_status: Enums.CONTRACT_QUOTATION_STATUS_TYPE.REJECT.v },
    tabs: ['审核', '审核日志'],
    remarkTitle: '备注',
    missingRemarkError: '退回-请填写备注',
    successMessage: '提交成功',
  },
  customer_financier: {
    kind: 'customer_financier',
    send: withContractReload(customerFinancierAudit),
    pass: { status: Enums.CONTRACT_FINANCIER_STATUS.ONE.v },
    reject: { status: Enums.CONTRACT_FINANCIER_STATUS.TWO.v },
    remarkTitle: '审核备注',
    successMessage: '提交成功',
  },
  sales_expense: {
    kind: 'sales_expense',
    send: withContractReload(salesAudit),
    pass: { audit_status: Enums.AUDIT_STATUS.PASS.v },
    reject: { audit_status: Enums.AUDIT_STATUS.REJECT.v },
    tabs: ['销售费用', '日志'],
    remarkTitle: '审核备注',
    missingRemarkError: '请填写审核备注',
    maxlength: 255,
    successMessage: '提交成功',
  },
} satisfies Record<string, Audit>
