import { expect, it } from 'vitest'
import { write } from '@/host/storage'
import { canSeeTab, getTabs } from './tabs'

const all = { view: {} }
const rights = {
  customer: { view: {}, remind: {} },
  contractQuotationBill: all,
  customerContract: all,
  customerFinancier: all,
  customerInvoice: all,
  salesExpense: all,
  single: all,
  workOrder: all,
  newWorkOrder: all,
}

const keys = (...args: Parameters<typeof getTabs>) => getTabs(...args).map(({ key }) => key).join(' ')

it('selects tabs by customer, enterprise settings and permissions', () => {
  write('role', rights)
  expect(keys({ in_sea: 2 }, true)).toBe('detail remind linkman address contract_quotation_bill customer_contract customer_financier invoice sales_expense single new_work_order feedback log')
  expect(keys({ in_sea: 2 }, false)).toContain('single work_order feedback')
  expect(keys({ in_sea: 1 }, true)).toBe('detail remind linkman address contract_quotation_bill log')

  write('role', { customerContract: all })
  expect(keys({ in_sea: 2 }, true)).toBe('detail customer_contract feedback log')
  expect(['detail', 'invoice', 'customer_contract', 'unknown'].filter(canSeeTab)).toEqual(['customer_contract'])
})
