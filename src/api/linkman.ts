import type { Linkman } from '@/types/crm'
import { post, postList } from './endpoint'
import type { Id, PageParams } from './endpoint'

export const linkmanFind = postList<Linkman, PageParams>('/linkman/list')
export const linkmanDetail = post<Linkman, Id>('/linkman/detail')
export const linkmanAdd = post<Linkman>('/linkman/add')
export const linkmanEdit = post<Linkman, Id>('/linkman/edit')
export const linkmanDel = post<unknown, Id>('/linkman/del')
export const linkmanSetDefault = post<unknown, Id>('/linkman/set_default')
export const linkmanNewFind = postList<Linkman, { customer_id: number | string }>('/linkman/get_customer_linkman_list')
export const supplierLinkmanFind = postList<Linkman, PageParams>('/supplier_linkman/list')
export const supplierLinkmanDetail = post<Linkman, Id>('/supplier_linkman/detail')
export const supplierLinkmanAdd = post<Linkman>('/supplier_linkman/add')
export const supplierLinkmanEdit = post<Linkman, Id>('/supplier_linkman/edit')
export const supplierLinkmanDel = post<unknown, Id>('/supplier_linkman/del')
export const supplierLinkmanSetDefault = post<unknown, Id>('/supplier_linkman/set_default')
export const supplierLinkmanNewFind = postList<Linkman, { supplier_id: number | string }>('/supplier_linkman/get_supplier_linkman_list')
