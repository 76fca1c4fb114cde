import type { Device } from '@/types/device'
import { post, postList } from './endpoint'
import type { Id, PageParams } from './endpoint'

export const deviceFind = postList<Device, PageParams>('/device/list')
export const deviceDetail = post<Device, Id>('/device/detail')
export const deviceAdd = post<{ id: number }>('/device/add')
export const deviceEdit = post('/device/edit')
export const deviceDel = post<unknown, Id>('/device/del')
export const bindCode = post<unknown, { device_id: number | string, qr_code: number }>('/device/bind_code')
export const bindQrById = post<unknown, { device_id: number | string, qr_id: string }>('/device/bind_qr_by_id')
export const randomBindCode = post<unknown, { device_id: number | string }>('/device/random_bind_code')
export const untieCode = post<unknown, Id>('/device/untie_code')
export const getIdByQrId = post<number, { qr_id: string }>('/device/get_id_by_qr_id')
export const getQrIdVerify = post<unknown, Id>('/device_qr_code/qr_code_verify')
export const editStatus = post<unknown, Id & { device_status_id: number }>('/device/edit_status')
