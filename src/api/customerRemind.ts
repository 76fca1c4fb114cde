import type { CustomerRemind } from '@/types/crm'
import { post, postList } from './endpoint'
import type { Id, PageParams } from './endpoint'

export const customerRemindFind = postList<CustomerRemind, PageParams>('/customer_remind/list')
export const customerRemindAdd = post<CustomerRemind>('/customer_remind/add')
export const customerRemindEdit = post<CustomerRemind, Id>('/customer_remind/edit')
export const customerRemindDetail = post<CustomerRemind, Id>('/customer_remind/detail')
export const customerRemindDel = post<unknown, Id>('/customer_remind/del')
