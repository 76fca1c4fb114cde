import { post } from './endpoint'

export const noticeFind = post('/notice/list')
export const noticeDetail = post('/notice/detail')
export const noticeAdd = post('/notice/add')
export const noticeEdit = post('/notice/edit')
export const noticeDel = post('/notice/del')
export const noticeRead = post('/notice/read')
export const noticeGoodsStockWarningTip = post<{ is_show_warning_tip: boolean }>('/goods_stock/goods_stock_warning_tip')
export const noticenotReadCount = post<{ not_read_count: number }>('/notice/not_read_count')
export const findSendRepairIdByExpressNumber = post('/send_repair/find_send_repair_id_by_express_number')
