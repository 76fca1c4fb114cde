import type { Bool, FieldDefinition } from '@/types/common'
import type { Goods, SingleProduct } from '@/types/goods'
import type { MallGoods, MallOrder } from '@/types/mall'
import type { Knowledge } from '@/types/information'
import type { CraftStep, FinishedOrder, FinishFormItem, SavedContact, ServiceRequest } from '@/types/portal'
import type { DetectionRecord, FlowQuotationResponse, ProgressRecord, RepairQuotationResponse } from '@/types/progress'
import { postPublic, postPublicList } from './endpoint'
import type { Id, PageParams } from './endpoint'

export const editMobile = postPublic('/end_user/edit_mobile')
export const mobile_sms = postPublic('/end_user/send_modify_new_mobile_sms')
export const findByWechatCode = postPublic<{ id: number, nickname: string, mobile: string, subscribe: number }>(
  '/end_user/find_by_wechat_code',
)
export const produceList = postPublicList<SingleProduct, PageParams>('/end_user/produce_list')
export const userFeedbackHistory = postPublic('/end_user/feedback_history')
export const newUserFeedbackHistory = postPublic('/end_user/new_feedback_history')
export const singleDetail = postPublic('/end_user/single_detail')
/** `data` is an empty array if the customer has no default address. */
export const userAddressDefailt = postPublic<SavedContact | []>('/end_user_address/default')
export const handler_list = postPublic('/device_order/page_field_list')
export const addOrder = postPublic('/device_order/add_order')
export const historyList = postPublic('/device_order/history_list')
export const pageDetail = postPublic<{ id: number, enterprise_id: number }>('/device/page_detail')
export const pagePlanList = postPublic('/device/page_plan_list')
export const pageTaskList = postPublic('/device/page_task_list')
export const feedbackField = postPublicList<FieldDefinition>('/feedback/field')
export const deviceField = postPublic('/single/field')
export const feedbackCustomerAdd = postPublic<{ id: number, service_type?: number, end_user?: { subscribe: Bool } | null }>(
  '/feedback/customer_add',
)
export const feedbackProgress = postPublic<ProgressRecord, Id>('/feedback/progress')
export const newFeedbackProgress = postPublic('/new_feedback/progress')
export const singleFeedbackHistory = postPublicList<ServiceRequest, PageParams>('/single/feedback_history')
export const swiper = postPublic('/facade_swiper/mini_list')
export const notLoginDetail = postPublic<{ id: number, name: string, enable_new_work_order?: number }>('/enterprise/not_login_detail')
export const sendOrderProgressValidateSms = postPublic('/enterprise/send_order_progress_validate_sms')
export const validateOrderProgressSmsCode = postPublic('/enterprise/validate_order_progress_sms_code')
export const serviceStaff = postPublic('/service_staff/not_login_list')
export const knowledgeList = postPublicList<Knowledge, PageParams>('/knowledge/public/list')
export const knowledge_detail = postPublic<Knowledge, Id>('/knowledge/public/detail')
export const sendRepairDetectionDetail = postPublic<DetectionRecord>('/send_repair/detection_detail')
export const sendGoodsToMerchant = postPublic('/send_repair/send_goods_to_merchant')
export const quotationDetail = postPublic<RepairQuotationResponse, Id>('/send_repair/quotation_detail')
export const confirmQuotationDetail = postPublic('/send_repair/confirm_quotation')
export const payQuotation = postPublic('/send_repair/pay_quotation')
export const newDetectionDetail = postPublic<DetectionRecord>('/new_work_order/detection_detail')
export const newWorkOrderQuotationDetail = postPublic('/new_work_order/detection_detail')
export const newSendGoodsToMerchant = postPublic('/new_work_order/send_goods_to_merchant')
export const newQuotationDetail = postPublic<FlowQuotationResponse, Id>('/new_work_order/quotation_detail')
export const newWorkOrderConfirmQuotationDetail = postPublic('/new_work_order/confirm_quotation')
export const newOrderPayMent = postPublic('/new_work_order/pay')
export const getPayPreview = postPublic('/new_work_order_type/pay_preview')
export const workOrderDetail = postPublic('/work_order/detail')
export const finishDetail = postPublic<FinishedOrder, Id>('/single/work_order_finish_detail')
export const remoteSign = postPublic('/single/work_order_remote_sign')
export const getFormConfig = postPublicList<FinishFormItem>('/work_order_type/get_form_config')
export const mallPortalGoodsList = postPublic('/mall_goods/portal_goods_list')
export const mallPortalGoodsDetail = postPublic<MallGoods, Id>('/mall_goods/portal_goods_detail')
export const mallGoodsShoppingCart = postPublicList<MallGoods>('/mall_goods/shopping_cart')
export const getGoodsCategoryList = postPublic('/mall_goods_category/portal_goods_category_list')
export const mallAddOrder = postPublic<MallOrder>('/mall_order/add_order')
export const mallPayOrder = postPublic('/mall_order/pay_order')
export const mallOrderPortalDetail = postPublic<MallOrder, Id>('/mall_order/portal_detail')
export const mallOrderEditAddress = postPublic('/mall_order/edit_address')
export const mallPortalStatistics = postPublic<Record<string, number>>('/mall_order/portal_statistics')
export const mallPortal_list = postPublicList<MallOrder, PageParams>('/mall_order/portal_list')
export const mallCustomerCancel = postPublic('/mall_order/customer_cancel')
export const getTraceabilityDetail = postPublic<{ goods?: Partial<Goods>, produce_bill?: { code: string }, pub_craft_list?: CraftStep[] }>(
  '/traceability_code/traceability_detail_and_goods_by_code',
)
