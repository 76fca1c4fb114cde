import type { InspectionPlan } from '@/types/inspection'
import { post, postList } from './endpoint'
import type { Id, PageParams } from './endpoint'

export const inspectionPlanFind = postList<InspectionPlan, PageParams>('/inspection_plan/list')
export const inspectionPlanDetail = post<InspectionPlan, Id>('/inspection_plan/detail')
export const enable = post<unknown, Id>('/inspection_plan/enable')
export const disable = post<unknown, Id>('/inspection_plan/disable')
export const calendar = postList<{ date: string, color?: string }, Id & { month: string }>('/inspection_plan/calendar')
