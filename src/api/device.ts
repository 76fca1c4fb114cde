import { post } from './endpoint'

export const deviceFind = post('/device/list')
export const deviceDetail = post('/device/detail')
export const deviceAdd = post('/device/add')
export const deviceEdit = post('/device/edit')
export const deviceDel = post('/device/del')
export const bindCode = post('/device/bind_code')
export const bindQrById = post('/device/bind_qr_by_id')
export const randomBindCode = post('/device/random_bind_code')
export const untieCode = post('/device/untie_code')
export const getIdByQrId = post('/device/get_id_by_qr_id')
export const getQrIdVerify = post('/device_qr_code/qr_code_verify')
export const editStatus = post('/device/edit_status')
