import { post } from './endpoint'

export const inspectionPlanFind = post('/inspection_plan/list')
export const inspectionPlanDetail = post('/inspection_plan/detail')
export const enable = post('/inspection_plan/enable')
export const disable = post('/inspection_plan/disable')
export const calendar = post('/inspection_plan/calendar')
