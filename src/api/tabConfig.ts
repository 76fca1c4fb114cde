import { post } from './endpoint'

export const detail = post('/tab_config/detail')
export const save = post('/tab_config/save')
