import type { FieldDefinition, Region } from '@/types/common'
import { post } from './endpoint'

export const fieldListFind = post<FieldDefinition[], { module: string, pageSize?: number }>('/field/list')
export const fieldFormula = post('/field/formula')
export const associationObjectData = post('/field/association_object_data_auto_complete')
export const getAssociationDataDetail = post<Record<string, any>>('/field/get_association_data_detail')
export const getWorkOrderHandlerList = post('/user/work_order_handler_selector')
export const userDetail = post('/user/detail')
export const userUpdateWorkStatus = post('/user/update_work_status')
export const regionTree = post<Region[]>('/region/tree')
export const noticeSelectorUser = post('/selector/user')
export const appendMiniLog = post('/log/append_mini_log')
export const location2addressByMiniapp = post('/enterprise/location2address_by_miniapp')
