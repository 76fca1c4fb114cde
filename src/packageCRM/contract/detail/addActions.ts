import { openPage } from '@/behaviors/pageChannel'
import type { RecordAction } from '@/components/record/actions'
import { Enums } from '@/enums'
import { navigateTo } from '@/state/navigation'
import { $auth } from '@/state/permissions'
import type { CustomerContract } from '@/types/crm'

/**
 * Button that adds a related record, such as an invoice request. Shown below a tab on the detail page of a contract.
 */
interface AddAction {
  title: string
  /** Required permission. Default: none. */
  permission?: string
  open: (contract: CustomerContract) => void
  /**
   * Returns a reason if the user can't add the record at the moment. A tap on the button then only shows the reason.
   */
  getDisabledReason?: (contract: CustomerContract) => string | undefined
  /** Whether to show the button. Default: always. */
  isShown?: (contract: CustomerContract) => boolean
}

const isSubmitted = ({ status }: CustomerContract) => status !== Enums.CONTRACT_STATUS.DRAFT.v

/** Returns the `data` parameter of the invoice form, which selects the contract. */
function toInvoiceParameter({ id, customer, code }: CustomerContract) {
  return encodeURIComponent(JSON.stringify({ id, customer: { id: customer?.id, name: customer?.name }, code }))
}

const addActions: Record<string, AddAction[]> = {
  financier: [
    { title: '收入', isShown: isSubmitted, open: ({ id }) => navigateTo({ url: `/packageCRM/financier/Income?id=${id}` }) },
    { title: '支出', isShown: isSubmitted, open: ({ id }) => navigateTo({ url: `/packageCRM/financier/Expend?id=${id}` }) },
  ],
  produceBill: [{
    title: '创建加工单',
    permission: 'produce.editProduceBill',
    getDisabledReason: ({ status }) => status === Enums.CONTRACT_STATUS.PASS.v ? undefined : '只有审核通过的合同方可创建加工单。',
    open: ({ id }) => openPage(`/packageSelector/ContractSelector?id=${id}`, {
      channelValue: { value: null, isInDel: false, isMulti: false, valueStr: '', pageType: 'contract', isShowSelect: true },
    }),
  }],
  bill: [{
    title: '开票申请',
    permission: 'customerInvoice.apply',
    getDisabledReason: ({ has_tax }) => has_tax === Enums.BOOL.YES.v ? undefined : '当前合同不含税，无法申请开票。',
    open: contract => navigateTo({ url: `/packageCRM/invoice/Add?data=${toInvoiceParameter(contract)}` }),
  }],
  salesExpense: [{
    title: '新增销售费用',
    permission: 'salesExpense.manage',
    open: contract => openPage('/packageCRM/salesExpense/Add', { channelValue: {
      data: {
        customer_id: contract.customer_id,
        customer: contract.customer,
        code: contract.code,
        customer_contract_id: contract.id,
        contractItem: contract,
      },
    } }),
  }],
  purchaseOrder: [{
    title: '新增采购单',
    permission: 'purchaseBill.add',
    open: () => navigateTo({ url: '/packageStock/purchaseOrder/Edit' }),
  }],
}

/** Returns the buttons to show below a tab. They depend on the contract and on the permissions of the user. */
export function getAddActions(tab: string, contract: CustomerContract): RecordAction[] {
  return (addActions[tab] ?? [])
    .filter(({ permission, isShown }) => (!permission || $auth(permission)) && (isShown?.(contract) ?? true))
    .map(({ title, getDisabledReason, open }) => ({ title, disabledReason: getDisabledReason?.(contract), run: () => open(contract) }))
}
