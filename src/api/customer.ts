import type { LogEntry, NamedOption } from '@/types/common'
import type { Customer, CustomerDetail } from '@/types/crm'
import { post, postList } from './endpoint'
import type { Id, PageParams } from './endpoint'

export const find = postList<Customer, PageParams>('/customer/list')
export const detailInfo = post<CustomerDetail, Id>('/customer/detail')
export const add = post<Customer>('/customer/add')
export const edit = post<Customer, Id>('/customer/edit')
export const del = post<unknown, Id>('/customer/del')
export const log = post<{ data: LogEntry[], count: number }, PageParams & { busi_id: number | string }>('/customer/log')
export const enable = post<boolean, Id>('/customer/enable')
export const disable = post<boolean, Id>('/customer/disable')
/** `direction`: 1 follows the customer, -1 stops following. */
export const follow = post<unknown, Id & { direction: 1 | -1 }>('/customer/follow')
export const remark = post<unknown, Id & { remark: string }>('/customer/remark')
/** The "sea" contains the customers that no employee is responsible for (公海). */
export const seaList = postList<Customer, PageParams>('/customer/sea_list')
export const seaReceive = post<unknown, Id>('/customer/receive_from_sea')
export const seaPush = post<unknown, Id>('/customer/push2sea')
export const tagList = postList<NamedOption>('/customer_tag/list')
export const editorTag = post<unknown, Id & { tag_ids: number[] }>('/customer/edit_customer_tags')
export const addGoodsSupplier = post('/goods_supplier/add')
export const goodsSupplierDetail = post('/goods_supplier/detail')
export const setDefault = post('/goods_supplier/set_default')
export const delGoodsSupplier = post('/goods_supplier/del')
