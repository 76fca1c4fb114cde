import { post } from './endpoint'

export const customerRemindFind = post('/customer_remind/list')
export const customerRemindAdd = post('/customer_remind/add')
export const customerRemindEdit = post('/customer_remind/edit')
export const customerRemindDetail = post('/customer_remind/detail')
export const customerRemindDel = post('/customer_remind/del')
