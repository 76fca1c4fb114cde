import { contractQuotationBillAudit, customerContractAudit } from '@/api/customerContract'
import type { Audit } from '@/components/record/audit'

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
} satisfies Record<string, Audit>
