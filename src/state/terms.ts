import { defaultTerms } from '@/enums/terms'
import { read } from '@/host/storage'
import { getSender, shownCustomerPage } from './sender'

/** Returns the terms of the enterprise that the current page belongs to. */
function getEnterpriseTerms() {
  // Read the ref, so that labels update when the page changes.
  void shownCustomerPage.value
  const { isCustomer, enterprise_id, terms } = getSender()
  // Staff can open the customer pages of their own enterprise.
  const isOwn = !isCustomer || String(enterprise_id) === String(read('enterpriseId'))
  return terms ?? (isOwn ? read('locale') : undefined)
}

/** Returns all terms: the defaults, overridden by those of the enterprise. */
export const terms = (): Record<string, string> => ({ ...defaultTerms, ...getEnterpriseTerms() })

/** Returns the enterprise's term, or the default. A text that isn't the key of a term is returned unchanged. */
export const term = (key: string) => getEnterpriseTerms()?.[key] ?? (defaultTerms as Record<string, string>)[key] ?? key

/** Converts a label such as "device.name&&类别" to text: replaces the terms in it and joins the parts. */
export const label = (text: string) => text.split('&&').map(term).join('')
