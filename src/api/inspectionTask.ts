import type { DeviceScanResult, InspectionTask, TaskTarget } from '@/types/inspection'
import { post, postList } from './endpoint'
import type { Id, PageParams } from './endpoint'

export const inspectionTaskFind = postList<InspectionTask, PageParams>('/inspection_task/list')
export const inspectionTaskDetail = post<InspectionTask, Id>('/inspection_task/detail')
export const deviceOrSingleList = postList<TaskTarget, PageParams & Id>('/inspection_task/device_or_single_list_page')
export const inspectionTaskAdd = post('/inspection_task/add')
/** `type`: "d" for a device, "s" for a customer's product. Omit it if the QR code fits both. */
export const deviceScan = post<DeviceScanResult, { type?: 'd' | 's', qr_id: string }>('/inspection_task/scan_device')
export const inspectionTaskEdit = post('/inspection_task/edit')
