import type { PurchaseBill } from '@/types/production'
import { post, postList } from './endpoint'
import type { PageParams } from './endpoint'

export const purchaseBillFind = postList<PurchaseBill, PageParams>('/purchase_bill/list')
export const purchaseBillDetail = post('/purchase_bill/detail')
export const purchaseBillDel = post('/purchase_bill/del')
export const purchaseBillAdd = post('/purchase_bill/add')
export const purchaseBillEdit = post('/purchase_bill/edit')
export const purchaseBillGoodsSelector = post('/purchase_bill/purchase_bill_goods_selector')
export const purchasePayment = post('/purchase_bill/purchase_payment')
export const paymentRecordList = post('/purchase_payment_record/list')
export const paymentDetail = post('/purchase_payment_record/detail')
export const paymentEdit = post('/purchase_payment_record/edit')
export const paymentDel = post('/purchase_payment_record/del')
