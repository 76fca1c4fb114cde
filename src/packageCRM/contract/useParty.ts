import { onShow } from '@dcloudio/uni-app'
import { computed, proxyRefs, ref, shallowRef, watch } from 'vue'
import { addressFind } from '@/api/address'
import { openPage } from '@/behaviors/pageChannel'
import type { Address, ContractQuotationBill, Customer, CustomerContract, Linkman } from '@/types/crm'
import { contactText } from '../follow/follow'
import { useContacts } from '../follow/useContacts'

/** What a document keeps of the address that was chosen for it. */
type AddressCopy = Pick<Address, 'id' | 'address' | 'province_code' | 'city_code' | 'area_code' | 'full_address'>

/** The options with the chosen one as the document has it, also where it is not offered any more. */
function withChosen<T extends { id: number }>(options: T[], chosen?: T | null) {
  if (!chosen)
    return options
  return options.some(({ id }) => id === chosen.id) ? options.map(option => option.id === chosen.id ? chosen : option) : [...options, chosen]
}

/** With whom a contract or a quotation is made: a customer, one of its contacts and maybe one of its addresses. */
export function useParty() {
  const customer = shallowRef<Partial<Customer> | null>()
  const linkman = shallowRef<{ id: number, text: string } | null>()
  const address = shallowRef<AddressCopy | null>()
  /** The customer cannot be changed any more. */
  const isFixed = ref(false)

  const customerId = () => customer.value?.id
  const { contacts, loadContacts } = useContacts(customerId)
  const addresses = shallowRef<AddressCopy[]>([])

  async function loadAddresses() {
    const customer_id = customerId()
    const answer = customer_id && await addressFind({ customer_id }).catch(reason => console.log('未能加载地址', reason))
    // Another customer may have been chosen meanwhile.
    if (answer && customer_id === customerId())
      addresses.value = answer.data ?? []
  }

  watch(customerId, () => {
    addresses.value = []
    loadAddresses()
  })
  // One may have been added on a page above.
  onShow(loadAddresses)

  const setLinkman = (chosen?: Partial<Linkman> | null) => {
    linkman.value = chosen?.id ? { id: chosen.id, text: contactText({ name: chosen.name ?? '', mobile: chosen.mobile ?? '' }) } : null
  }

  function choose(chosen?: Partial<Customer>) {
    if (!chosen)
      return
    customer.value = chosen
    setLinkman(chosen.default_linkman)
    address.value = chosen.default_address ?? null
  }

  /** Takes over what a stored document says. */
  function take(document: Partial<CustomerContract | ContractQuotationBill>) {
    const { customer_address_id, address: street = '', province_code, city_code, area_code, full_address = '' } = document
    customer.value = document.customer ?? { id: document.customer_id }
    setLinkman({ id: document.linkman_id ?? undefined, ...document.linkman })
    address.value = customer_address_id ? { id: customer_address_id, address: street, province_code, city_code, area_code, full_address } : null
  }

  function addAddress() {
    openPage(`/packageCRM/Address?customerId=${customerId()}`, { channelValue: {} }, {
      saveAddress: ({ data }: { data: Address }) => { address.value = data },
    })
  }

  return proxyRefs({
    customer,
    isFixed,
    linkman,
    address,
    contacts: computed(() => withChosen(contacts.value, linkman.value)),
    addresses: computed(() => withChosen(addresses.value, address.value).map(row => ({ ...row, text: row.full_address?.trim() || '暂无地址信息' }))),
    choose,
    take,
    loadContacts,
    addAddress,
    chooseLinkman: (chosen: unknown) => { linkman.value = contacts.value.find(({ id }) => id === chosen) ?? null },
    chooseAddress: (chosen: unknown) => { address.value = addresses.value.find(({ id }) => id === chosen) ?? null },
    /** As the document is sent. */
    values() {
      const { id, address: street, province_code, city_code, area_code, full_address } = address.value ?? {}
      return {
        customer_id: customerId() ?? '',
        linkman_id: linkman.value?.id ?? '',
        customer_address_id: id ?? '',
        ...(id && { address: street, province_code, city_code, area_code, full_address }),
      }
    },
  })
}

export type Party = ReturnType<typeof useParty>
