import type { SpotCheckRecord } from '@/types/inspection'
import { post, postList } from './endpoint'
import type { Id, PageParams } from './endpoint'

export const pointInspectionRecordDetail = post<SpotCheckRecord, Id>('/point_inspection_record/detail')
export const pointInspectionRecordFind = postList<SpotCheckRecord, PageParams>('/point_inspection_record/list')
export const pointInspectionRecordAdd = post('/point_inspection_record/add')
