import type { DayTrack, StaffPosition, TrackedUser } from '@/types/track'
import type { OrganizationLevel, UserRecord } from '@/types/user'
import { post, postList } from './endpoint'
import type { Id, PageParams } from './endpoint'

export const userFind = postList<UserRecord, PageParams>('/user/enterprise_user_list')
export const userDisable = post<unknown, Id>('/user/disable')
export const userEnable = post<unknown, Id>('/user/enable')
export const userAdd = post<{ id: number }>('/user/add')
export const userEdit = post('/user/edit')
export const userDel = post<unknown, Id>('/user/del')
export const userResetPassword = post<unknown, { user_id: number | string, new_pass: string }>('/user/reset_password')
export const userGetMapUserList = postList<StaffPosition>('/user/map_user_list')
export const userPersonnelTrajectoryList = postList<TrackedUser, PageParams>('/user/trail_user_list')
export const userPersonnelTrajectoryDetail = post<DayTrack, Id & { date: string }>('/user/trail_detail')
export const getMiniOrganization = post<OrganizationLevel>('/user/mini_organization')
