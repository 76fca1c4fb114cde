import { post } from './endpoint'

export const deviceOrderFind = post('/device_order/list')
export const deviceOrderDetail = post('/device_order/detail')
export const deviceOrderAdd = post('/device_order/add')
export const deviceOrderEdit = post('/device_order/edit')
export const deviceOrderDel = post('/device_order/del')
export const deviceOrderFinish = post('/device_order/finish')
export const statusStatistics = post('/device_order/status_statistics')
export const receive = post('/device_order/receive')
export const deviceOrderAudit = post('/device_order/audit')
export const deviceOrderDispatch = post('/device_order/order_dispatch')
export const deviceOrderTransfer = post('/device_order/order_transfer')
export const getExceptionFieldList = post('/inspection_record/get_exception_field_list')
