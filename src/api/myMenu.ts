import { post } from './endpoint'

export const myMenuGetInfo = post('/my_menu/get_info')
export const myMenuEditInfo = post('/my_menu/edit_info')
