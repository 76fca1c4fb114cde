import type { NamedOption } from '@/types/common'
import type { Customer } from '@/types/crm'
import { post } from './endpoint'
import type { Page } from './endpoint'

export const find = post<Customer[], Page>('/customer/list')
export const detailInfo = post('/customer/detail')
export const add = post('/customer/add')
export const edit = post('/customer/edit')
export const del = post('/customer/del')
export const log = post('/customer/log')
export const enable = post('/customer/enable')
export const disable = post('/customer/disable')
export const follow = post('/customer/follow')
export const remark = post('/customer/remark')
export const seaList = post('/customer/sea_list')
export const seaReceive = post('/customer/receive_from_sea')
export const seaPush = post('/customer/push2sea')
export const tagList = post<NamedOption[]>('/customer_tag/list')
export const editorTag = post('/customer/edit_customer_tags')
export const addGoodsSupplier = post('/goods_supplier/add')
export const goodsSupplierDetail = post('/goods_supplier/detail')
export const setDefault = post('/goods_supplier/set_default')
export const delGoodsSupplier = post('/goods_supplier/del')
