import { expect, it } from 'vitest'
import { Enums } from '@/enums'
import { write } from '@/host/storage'
import { canSeeTab, getTabs } from './tabs'

const { YES, NO } = Enums.BOOL
const viewPermission = { view: {} }
const permissions = {
  customer: { view: {}, remind: {} },
  contractQuotationBill: viewPermission,
  customerContract: viewPermission,
  customerFinancier: viewPermission,
  customerInvoice: viewPermission,
  salesExpense: viewPermission,
  single: viewPermission,
  workOrder: viewPermission,
  newWorkOrder: viewPermission,
}

const getKeys = (...args: Parameters<typeof getTabs>) => getTabs(...args).map(({ key }) => key).join(' ')

it('shows the tabs that fit the customer, the enterprise settings and the permissions', () => {
  write('role', permissions)
  expect(getKeys({ in_sea: NO.v }, true)).toBe(
    'detail remind linkman address contract_quotation_bill customer_contract customer_financier invoice sales_expense single new_work_order feedback log',
  )
  expect(getKeys({ in_sea: NO.v }, false)).toContain('single work_order feedback')
  expect(getKeys({ in_sea: YES.v }, true)).toBe('detail remind linkman address contract_quotation_bill log')

  write('role', { customerContract: viewPermission })
  expect(getKeys({ in_sea: NO.v }, true)).toBe('detail customer_contract feedback log')
})

it('shows the content of a tab only to users with its permission, even if a link opens it', () => {
  write('role', { customerContract: viewPermission })
  expect(['detail', 'invoice', 'customer_contract', 'unknown'].filter(canSeeTab)).toEqual(['customer_contract'])
})
