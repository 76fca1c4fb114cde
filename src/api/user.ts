import { post } from './endpoint'

export const userFind = post('/user/enterprise_user_list')
export const userDisable = post('/user/disable')
export const userEnable = post('/user/enable')
export const userAdd = post('/user/add')
export const userEdit = post('/user/edit')
export const userDel = post('/user/del')
export const userResetPassword = post('/user/reset_password')
export const userGetMapUserList = post('/user/map_user_list')
export const userPersonnelTrajectoryList = post('/user/trail_user_list')
export const userPersonnelTrajectoryDetail = post('/user/trail_detail')
export const getMiniOrganization = post('/user/mini_organization')
