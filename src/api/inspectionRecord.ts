import { post } from './endpoint'

export const inspectionRecordFind = post('/inspection_record/list')
export const inspectionRecordDetail = post('/inspection_record/detail')
export const inspectionRecordAdd = post('/inspection_record/add')
export const inspectionRecordEdit = post('/inspection_record/edit')
export const miniPlanTabList = post('/inspection_record/mini_plan_tab_list')
