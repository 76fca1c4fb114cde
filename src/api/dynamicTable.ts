import { post } from './endpoint'

export const dynamicAdd = post('/dynamic_table/add')
export const dynamicEdit = post('/dynamic_table/edit')
