import type { SavedMenu } from '@/types/home'
import { post } from './endpoint'

export const myMenuGetInfo = post<SavedMenu | undefined>('/my_menu/get_info')
export const myMenuEditInfo = post<unknown, { content: string }>('/my_menu/edit_info')
