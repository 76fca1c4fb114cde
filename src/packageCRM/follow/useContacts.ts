import { watch } from 'vue'
import { getLinkman } from '@/api/dropdown'
import { useOptions } from '@/behaviors/useOptions'
import { toContactOption } from './follow'

/** Loads the contacts of the selected customer as picker options. */
export function useContacts(customerId: () => number | undefined) {
  const contacts = useOptions(async () => {
    const customer_id = customerId()
    const people = customer_id ? (await getLinkman({ customer_id })).data : []
    return { data: people.map(toContactOption) }
  })
  watch(customerId, contacts.reload, { immediate: true })
  return contacts
}
