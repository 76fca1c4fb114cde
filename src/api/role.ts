import type { RightsFunction, Role } from '@/types/user'
import { post } from './endpoint'
import type { Id } from './endpoint'

export const roleDetail = post<Role, Id>('/role/detail')
export const findEnterpriseFunList = post<RightsFunction[]>('/fun/enterprise_fun_list')
