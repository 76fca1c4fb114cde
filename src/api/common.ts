import type { FieldDefinition, Region } from '@/types/common'
import type { GeocodedPlace } from '@/types/place'
import type { UserRecord } from '@/types/user'
import { post, postList, postOrUndefined } from './endpoint'
import type { Id } from './endpoint'

export const fieldListFind = postList<FieldDefinition, { module: string, pageSize?: number }>('/field/list')
/** Loads all extension fields of a module. */
export const loadExtensionFields = (module: string) => fieldListFind({ module, pageSize: 1000 })
export const fieldFormula = postList<{ id: number, name: string, formula: string }>('/field/formula')
export const associationObjectData = post('/field/association_object_data_auto_complete')
export const getAssociationDataDetail = post<Record<string, any>>('/field/get_association_data_detail')
export const getWorkOrderHandlerList = postList<UserRecord>('/user/work_order_handler_selector')
export const userDetail = post<UserRecord, Id>('/user/detail')
export const userUpdateWorkStatus = post<unknown, { work_status_id: number | string }>('/user/update_work_status')
export const regionTree = postList<Region>('/region/tree')
/** Like `regionTree`, but shows no errors. */
export const regionTreeInBackground = postOrUndefined<Region[]>('/region/tree')
export const noticeSelectorUser = post('/selector/user')
export const appendMiniLog = post<unknown, { breadcrumb: string }>('/log/append_mini_log')
export const location2addressByMiniapp = post<GeocodedPlace | undefined, { location: string }>('/enterprise/location2address_by_miniapp')
