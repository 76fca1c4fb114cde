import { defaultTerms } from '@/enums/terms'
import { read } from '@/host/storage'
import { customersPage, sender } from './sender'

/** The words of the enterprise for which the page on top speaks. */
function ownTerms() {
  // What is on screen follows from page to page.
  void customersPage.value
  const { isCustomer, enterprise_id, terms } = sender()
  // Staff may look at the pages of their own enterprise's customers.
  const isOwn = !isCustomer || String(enterprise_id) === String(read('enterpriseId'))
  return terms ?? (isOwn ? read('locale') : undefined)
}

/** The words in force: the defaults under the enterprise's own. */
export const terms = (): Record<string, string> => ({ ...defaultTerms, ...ownTerms() })

export const term = (key: string) => ownTerms()?.[key] ?? (defaultTerms as Record<string, string>)[key] ?? key

/** Reads a label such as "device.name&&类别": its parts joined, those that are terms replaced by their words. */
export const label = (text: string) => text.split('&&').map(term).join('')
