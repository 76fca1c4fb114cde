import { publicRequest } from '@/utils/request'
import type { Params } from '@/utils/request'
import type { AddedProduct, Complaint, FinishedOrder, RequestFormItem, SavedContact, ScannedGoods, ScannedProductResponse } from '@/types/portal'
import type { ResearchRecord } from '@/types/research'
import { postPublic, postPublicList } from './endpoint'
import type { Id, PageParams } from './endpoint'

export const miniFindCodeByQrId = postPublic<string>('/single/mini_find_code_by_qr_id')
export const miniFindSingleByCode = postPublic<AddedProduct | undefined>('/single/mini_find_single_by_code')
export const miniSingleFeedbackData = postPublic<ScannedProductResponse>('/single/mini_single_feedback_data')
export const finishDetail = postPublic('/single/work_order_finish_detail')
export const newWorkOrderFinishDetail = postPublic<FinishedOrder, Id>('/single/new_work_order_finish_detail')
export const getUserAddress = postPublicList<SavedContact, PageParams>('/end_user_address/list')
export const addUserAddress = postPublic<{ id: number } | undefined>('/end_user_address/add')
export const getUserAddressDetail = postPublic('/end_user_address/detail')
export const delUserAddress = postPublic('/end_user_address/del')
export const userAddressEdit = postPublic<undefined>('/end_user_address/edit')
export const editNickname = postPublic('/end_user/edit_nickname')
export const getCustomFeedBackDetails = postPublicList<RequestFormItem>('/new_feedback/get_create_form_config')
export const researchPreview = postPublic<ResearchRecord, Id>('/research_template/preview')
export const miniGoodsData = postPublic<{ goods: ScannedGoods }>('/goods/mini_goods_data')
export const addCustomerComplaints = postPublic('/customer_complaints/add_customer_complaints')
export const customerComplaintsList = postPublicList<Complaint, PageParams>('/customer_complaints/customer_complaints_list')

/**
 * First part of the path: the kind of order that the survey is about. Don't use text from a URL, otherwise a link could
 * call any operation.
 */
export type SurveyPath = '/work_order' | '/new_work_order' | '/send_repair'

function createSurveyOperation<D = unknown>(operation: string) {
  return (path: SurveyPath, params: Params = {}) => publicRequest<D>(path + operation, params)
}

export const autoVisitDetail = createSurveyOperation<ResearchRecord>('/auto_visit_detail')
export const reVisit = createSurveyOperation('/re_visit')
export const autoVisit = createSurveyOperation('/auto_visit')

/**
 * Submits a customer's service request. `source` is part of the path, so only letters, digits and "_" are allowed.
 * Otherwise a link could call any operation.
 */
export function onSubmitFeedbackData(source: string, params: Params = {}) {
  return /^\w+$/.test(source)
    ? publicRequest(`/new_feedback/add_${source}_without_login`, params)
    : Promise.reject(new Error(`No such feedback source: ${source}`))
}
