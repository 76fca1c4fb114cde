import { post } from './endpoint'

export const pointInspectionRecordDetail = post('/point_inspection_record/detail')
export const pointInspectionRecordFind = post('/point_inspection_record/list')
export const pointInspectionRecordAdd = post('/point_inspection_record/add')
