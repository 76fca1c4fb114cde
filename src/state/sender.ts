import { globalData } from './session'

/** The pages that customers open by a code, each with the enterprise of the code. */
const customerPages = new WeakMap<object, () => number | string>()

export function openToCustomers(page: object, enterprise: () => number | string) {
  customerPages.set(page, enterprise)
}

/**
 * For whom the page on top asks. A page for customers, and the selectors opened from it, never speak for the staff member
 * who may be signed in on the same phone.
 */
export function sender() {
  const enterprise = getCurrentPages().map(page => customerPages.get(page)).filter(Boolean).pop()
  return enterprise
    ? { isCustomer: true, token: '', enterprise_id: enterprise() }
    : { isCustomer: false, token: globalData.token, enterprise_id: globalData.enterprise_id }
}
