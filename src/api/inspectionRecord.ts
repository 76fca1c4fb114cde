import type { InspectionRecord } from '@/types/inspection'
import { post, postList } from './endpoint'
import type { Id, PageParams } from './endpoint'

export const inspectionRecordFind = postList<InspectionRecord, PageParams>('/inspection_record/list')
export const inspectionRecordDetail = post<InspectionRecord, Id>('/inspection_record/detail')
export const inspectionRecordAdd = post('/inspection_record/add')
export const inspectionRecordEdit = post('/inspection_record/edit')
export const miniPlanTabList = postList<InspectionRecord>('/inspection_record/mini_plan_tab_list')
