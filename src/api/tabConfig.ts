import { post, postList } from './endpoint'

export const detail = postList<{ json_data: string }, { module_name: string }>('/tab_config/detail')
export const save = post<unknown, { module_name: string, json_data: string }>('/tab_config/save')
