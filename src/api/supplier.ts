import { post } from './endpoint'

export const find = post('/supplier/list')
export const detailInfo = post('/supplier/detail')
export const add = post('/supplier/add')
export const edit = post('/supplier/edit')
export const del = post('/supplier/del')
export const log = post('/supplier/log')
export const enable = post('/supplier/enable')
export const disable = post('/supplier/disable')
export const remark = post('/supplier/remark')
export const tagList = post('/supplier_tag/list')
export const editorTag = post('/supplier/edit_supplier_tags')
export const supplierRemark = post('/supplier/remark')
