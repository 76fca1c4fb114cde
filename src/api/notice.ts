import type { Notice } from '@/types/information'
import { post, postList } from './endpoint'

export const noticeFind = postList<Notice>('/notice/list')
export const noticeDetail = post<Notice>('/notice/detail')
export const noticeAdd = post('/notice/add')
export const noticeEdit = post('/notice/edit')
export const noticeDel = post('/notice/del')
export const noticeRead = post('/notice/read')
export const goodsStockWarningTip = post('/goods_stock/goods_stock_warning_tip')
export const notReadCount = post('/notice/not_read_count')
