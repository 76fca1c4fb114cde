import type { FieldValue } from '@/types/common'
import type { DeviceOrder, DeviceOrderCounts } from '@/types/device'
import { post, postList } from './endpoint'
import type { Id, PageParams } from './endpoint'

export const deviceOrderFind = postList<DeviceOrder, PageParams>('/device_order/list')
export const deviceOrderDetail = post<DeviceOrder, Id>('/device_order/detail')
export const deviceOrderAdd = post<{ id: number }>('/device_order/add')
export const deviceOrderEdit = post('/device_order/edit')
export const deviceOrderDel = post<unknown, Id>('/device_order/del')
export const deviceOrderFinish = post<unknown, Id>('/device_order/finish')
export const statusStatistics = post<DeviceOrderCounts>('/device_order/status_statistics')
export const receive = post<unknown, Id>('/device_order/receive')
/** `status`: 5 approves, 6 rejects. */
export const deviceOrderAudit = post<unknown, Id & { status: 5 | 6 }>('/device_order/audit')
export const deviceOrderDispatch = post<unknown, Id>('/device_order/order_dispatch')
export const deviceOrderTransfer = post<unknown, Id>('/device_order/order_transfer')
export const getExceptionFieldList = postList<FieldValue, Id>('/inspection_record/get_exception_field_list')
