import { contractQuotationBillAudit, customerContractAudit } from '@/api/customerContract'
import { customerFinancierAudit } from '@/api/customerFinancier'
import { salesAudit } from '@/api/salesExpense'
import type { Audit } from '@/components/record/audit'
import { IsEditBack } from '@/state/changes'

/** For money on a contract, whose sums change with the decision. */
export function ofContract<P>(send: (decision: P) => Promise<unknown>) {
  return async (decision: P) => {
    await send(decision)
    IsEditBack('customer_contract')
  }
}

/** How contracts and what belongs to them are audited. Each kind numbers its states differently. */
export const audits = {
  customer_contract: {
    kind: 'customer_contract',
    send: customerContractAudit,
    pass: { status: 3 },
    reject: { status: 4 },
    tabs: ['合同', '日志'],
    remark: '审核备注',
    missing: '退回-请填写备注',
    done: '提交成功',
  },
  contract_quotation_bill: {
    kind: 'contract_quotation_bill',
    send: ({ audit_remark, ...decision }) => contractQuotationBillAudit(audit_remark ? { ...decision, audit_remark } : decision),
    pass: { audit_status: 2 },
    reject: { audit_status: 3 },
    tabs: ['审核', '审核日志'],
    remark: '备注',
    missing: '退回-请填写备注',
  },
  customer_financier: {
    kind: 'customer_financier',
    send: ofContract(customerFinancierAudit),
    pass: { status: 1 },
    reject: { status: 2 },
    remark: '审核备注',
    done: '提交成功',
  },
  sales_expense: {
    kind: 'sales_expense',
    send: ofContract(salesAudit),
    pass: { audit_status: 1 },
    reject: { audit_status: 2 },
    tabs: ['销售费用', '日志'],
    remark: '审核备注',
    missing: '请填写审核备注',
    maxlength: 255,
    done: '提交成功',
  },
} satisfies Record<string, Audit>
