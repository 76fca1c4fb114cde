import type { NamedOption } from '@/types/common'
import type { Supplier } from '@/types/crm'
import { post, postList } from './endpoint'
import type { Id, PageParams } from './endpoint'

export const find = postList<Supplier, PageParams>('/supplier/list')
export const detailInfo = post<Supplier, Id>('/supplier/detail')
export const add = post('/supplier/add')
export const edit = post('/supplier/edit')
export const del = post<unknown, Id>('/supplier/del')
export const log = post('/supplier/log')
export const enable = post<unknown, Id>('/supplier/enable')
export const disable = post<unknown, Id>('/supplier/disable')
export const remark = post<unknown, Id>('/supplier/remark')
export const tagList = postList<NamedOption>('/supplier_tag/list')
export const editorTag = post('/supplier/edit_supplier_tags')
export const supplierRemark = post<unknown, Id & { remark: string }>('/supplier/remark')
