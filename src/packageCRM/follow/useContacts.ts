import { computed, shallowRef, watch } from 'vue'
import { getLinkman } from '@/api/dropdown'
import type { Linkman } from '@/types/crm'
import { contactText } from './follow'

/** The people of the chosen customer as options. Where there are none yet, `loadContacts` asks for them again. */
export function useContacts(customerId: () => number | undefined) {
  const people = shallowRef<Linkman[]>([])

  async function loadContacts() {
    const customer_id = customerId()
    if (!customer_id || people.value.length)
      return
    const answer = await getLinkman({ customer_id }).catch(reason => console.log('未能加载联系人', reason))
    // Another customer may have been chosen meanwhile.
    if (answer && customer_id === customerId())
      people.value = answer.data ?? []
  }

  watch(customerId, () => {
    people.value = []
    loadContacts()
  })

  return { contacts: computed(() => people.value.map(person => ({ id: person.id, text: contactText(person) }))), loadContacts }
}
