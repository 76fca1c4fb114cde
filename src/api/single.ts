import type { SingleProduct } from '@/types/goods'
import { post, postList } from './endpoint'
import type { PageParams } from './endpoint'

export const singleFind = postList<SingleProduct, PageParams>('/single/list')
export const bindCode = post('/single/bind_code')
export const bindQrById = post('/single/bind_qr_by_id')
export const getDetailCodeByQrId = post('/single/get_detail_by_qr_id')
export const randomBindCode = post('/single/random_bind_code')
export const finishDetail = post('/single/work_order_finish_detail')
export const miniSingleFeedbackData = post('/single/mini_single_feedback_data')
export const miniFindSingleByCode = post('/single/mini_find_single_by_code')
export const singleBindTraceabilityCodeByCode = post('/single/bind_traceability_code_by_code')
