import { onShow } from '@dcloudio/uni-app'
import { proxyRefs, ref, shallowRef, watch } from 'vue'
import { addressFind } from '@/api/address'
import { openPage } from '@/behaviors/pageChannel'
import { useOptions } from '@/behaviors/useOptions'
import type { Address, ContractQuotationBill, Customer, CustomerContract, Linkman } from '@/types/crm'
import { toContactOption } from '../follow/follow'
import { useContacts } from '../follow/useContacts'

/** Address data that contracts and quotations store as a copy. */
type AddressCopy = Pick<Address, 'id' | 'address' | 'province_code' | 'city_code' | 'area_code' | 'full_address'>

const toAddressOption = (address: AddressCopy) => ({ ...address, text: address.full_address?.trim() || '暂无地址信息' })

/**
 * Returns the option with this ID, or null. Also finds `current`, which may be missing in `options`, because a stored
 * document can contain a contact or address that has been deleted.
 */
function findOption<T extends { id?: number }>(options: T[] | undefined, id: unknown, current?: T | null) {
  return id === current?.id ? current : options?.find(option => option.id === id) ?? null
}

/** Manages the customer, contact and address of a contract or quotation form. */
export function useParty() {
  const customer = shallowRef<Partial<Customer> | null>()
  const linkman = shallowRef<ReturnType<typeof toContactOption> | null>()
  const address = shallowRef<ReturnType<typeof toAddressOption> | null>()
  /** Whether the user can't change the customer, because the form was opened from the customer's detail page. */
  const isCustomerLocked = ref(false)

  const customerId = () => customer.value?.id
  const contacts = useContacts(customerId)

  const addresses = useOptions(async () => {
    const customer_id = customerId()
    const rows = customer_id ? (await addressFind({ pageSize: 500, customer_id })).data : []
    return { data: rows.map(toAddressOption) }
  })
  watch(customerId, addresses.reload)
  // The user may have added an address on another page.
  onShow(addresses.load)

  const setLinkman = (selected?: Partial<Linkman> | null) => { linkman.value = selected?.id ? toContactOption(selected) : null }
  const setAddress = (selected?: AddressCopy | null) => { address.value = selected ? toAddressOption(selected) : null }

  function setCustomer(selected?: Partial<Customer>) {
    if (!selected)
      return
    customer.value = selected
    setLinkman(selected.default_linkman)
    setAddress(selected.default_address)
  }

  /** Sets customer, contact and address to those of a stored document. */
  function setFromDocument(document: Partial<CustomerContract | ContractQuotationBill>) {
    const { customer_address_id, address: addressLine = '', province_code, city_code, area_code, full_address = '' } = document
    customer.value = { ...document.customer, id: document.customer_id }
    setLinkman({ id: document.linkman_id ?? undefined, ...document.linkman })
    setAddress(customer_address_id
      ? { id: customer_address_id, address: addressLine, province_code, city_code, area_code, full_address }
      : null)
  }

  function addAddress() {
    openPage(`/packageCRM/Address?customerId=${customerId()}`, { channelValue: {} }, {
      saveAddress: ({ data }: { data: Address }) => setAddress(data),
    })
  }

  return proxyRefs({
    customer,
    isCustomerLocked,
    linkman,
    address,
    contacts,
    addresses,
    setCustomer,
    setFromDocument,
    addAddress,
    selectLinkman: (selected: unknown) => { linkman.value = findOption(contacts.data, selected, linkman.value) },
    selectAddress: (selected: unknown) => { address.value = findOption(addresses.data, selected, address.value) },
    /** Returns the customer, contact and address as request parameters. */
    toParameters() {
      // Some regions have no cities or districts. Without a value, the backend would keep those of the previous address.
      const { id, address: addressLine, province_code, city_code = '', area_code = '', full_address } = address.value ?? {}
      return {
        customer_id: customerId() ?? '',
        linkman_id: linkman.value?.id ?? '',
        customer_address_id: id ?? '',
        ...(id && { address: addressLine, province_code, city_code, area_code, full_address }),
      }
    },
  })
}

export type Party = ReturnType<typeof useParty>
