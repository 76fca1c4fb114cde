import { openPage } from '@/behaviors/pageChannel'
import type { RecordAction } from '@/components/record/actions'
import { Enums } from '@/enums'
import { navigateTo } from '@/state/navigation'
import { $auth } from '@/state/rights'
import type { CustomerContract } from '@/types/crm'

/** What can be raised against a contract on each tab of its page. */
interface Addition {
  title: string
  /** None for what everybody may raise. */
  right?: string
  open: (contract: CustomerContract) => void
  /** Why it cannot be now. */
  refusal?: (contract: CustomerContract) => string | undefined
  /** It is offered at all. */
  when?: (contract: CustomerContract) => boolean
}

const isSubmitted = ({ status }: CustomerContract) => status !== Enums.CONTRACT_STATUS.DRAFT.v

/** The opened form has its contract fixed. */
function toInvoice({ id, customer, code }: CustomerContract) {
  return encodeURIComponent(JSON.stringify({ id, customer: { id: customer?.id, name: customer?.name }, code }))
}

const additions: Record<string, Addition[]> = {
  financier: [
    { title: '收入', when: isSubmitted, open: ({ id }) => navigateTo({ url: `/packageCRM/financier/Income?id=${id}` }) },
    { title: '支出', when: isSubmitted, open: ({ id }) => navigateTo({ url: `/packageCRM/financier/Expend?id=${id}` }) },
  ],
  produceBill: [{
    title: '创建加工单',
    right: 'produce.editProduceBill',
    refusal: ({ status }) => status === Enums.CONTRACT_STATUS.PASS.v ? undefined : '只有审核通过的合同方可创建加工单。',
    open: ({ id }) => openPage(`/packageSelector/ContractSelector?id=${id}`, { channelValue: { value: null, isInDel: false, isMulti: false, valueStr: '', pageType: 'contract', isShowSelect: true } }),
  }],
  bill: [{
    title: '开票申请',
    right: 'customerInvoice.apply',
    refusal: ({ has_tax }) => has_tax === 1 ? undefined : '当前合同不含税，无法申请开票。',
    open: contract => navigateTo({ url: `/packageCRM/invoice/Add?data=${toInvoice(contract)}` }),
  }],
  salesExpense: [{
    title: '新增销售费用',
    right: 'salesExpense.manage',
    open: contract => openPage('/packageCRM/salesExpense/Add', { channelValue: {
      data: { customer_id: contract.customer_id, customer: contract.customer, code: contract.code, customer_contract_id: contract.id, contractItem: contract },
    } }),
  }],
  purchaseOrder: [{ title: '新增采购单', right: 'purchaseBill.add', open: () => navigateTo({ url: '/packageStock/purchaseOrder/Edit' }) }],
}

/** The buttons below a tab, as far as they are for this person. */
export function additionsTo(tab: string, contract: CustomerContract): RecordAction[] {
  return (additions[tab] ?? [])
    .filter(({ right, when }) => (!right || $auth(right)) && (when?.(contract) ?? true))
    .map(({ title, refusal, open }) => ({ title, refusal: refusal?.(contract), run: () => open(contract) }))
}
