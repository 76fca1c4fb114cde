import type { PermissionEntry, Role } from '@/types/user'
import { post, postList } from './endpoint'
import type { Id } from './endpoint'

export const roleDetail = post<Role, Id>('/role/detail')
export const findEnterpriseFunList = postList<PermissionEntry>('/fun/enterprise_fun_list')
