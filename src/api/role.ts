import { post } from './endpoint'

export const roleDetail = post('/role/detail')
export const findEnterpriseFunList = post('/fun/enterprise_fun_list')
