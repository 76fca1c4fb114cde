import type { Goods } from '@/types/goods'
import { post, postList } from './endpoint'
import type { Id, PageParams } from './endpoint'

export const find = postList<Goods, PageParams>('/goods/list')
export const productDetailInfo = post<Goods, Id>('/goods/detail')
export const add = post('/goods/add')
export const edit = post('/goods/edit')
export const del = post('/goods/del')
export const imports = post('/goods/import')
export const disable = post('/goods/disable')
export const enable = post('/goods/enable')
export const goodsSupplierList = post('/goods_supplier/list')
