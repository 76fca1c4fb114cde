import type { Address } from '@/types/crm'
import { post, postList } from './endpoint'
import type { Id, PageParams } from './endpoint'

export const addressFind = postList<Address, PageParams>('/address/list')
export const addressDetail = post<Address, Id>('/address/detail')
export const addressAdd = post<Address>('/address/add')
export const addressEdit = post<Address, Id>('/address/edit')
export const addressDel = post<unknown, Id>('/address/del')
export const setDefault = post<unknown, Id>('/address/set_default')
export const accurateLocation = post<unknown, {
  address_id: number | string
  accurate_location: string
  address_code?: string
  address?: string
}>('/customer/accurate_location')
export const newFind = postList<Address, { customer_id: number | string }>('/address/get_customer_address_list')
export const supplierAddressFind = postList<Address, PageParams>('/supplier_address/list')
export const supplierAddressDetail = post<Address, Id>('/supplier_address/detail')
export const supplierAddressAdd = post<Address>('/supplier_address/add')
export const supplierAddressEdit = post<Address, Id>('/supplier_address/edit')
export const supplierAddressDel = post<unknown, Id>('/supplier_address/del')
export const supplierSetDefault = post<unknown, Id>('/supplier_address/set_default')
export const supplierNewFind = postList<Address, { supplier_id: number | string }>('/supplier_address/get_supplier_address_list')
