import { post } from './endpoint'

export const getCraftAttachModuleList = post('/craft_attach_module/list')
export const getCraftAttachModuleDetail = post('/craft_attach_module/detail')
