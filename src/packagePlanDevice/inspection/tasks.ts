import { Enums } from '@/enums'
import type { InspectionTask } from '@/types/inspection'

const { GRAY, ORANGE, GREEN, RED } = Enums.TAG_COLOR
const { YES } = Enums.BOOL

export const INSPECTION_TASK_STATUS = {
  1: { name: '未开始', color: GRAY.v },
  2: { name: '进行中', color: ORANGE.v },
  3: { name: '已完成', color: GREEN.v },
  4: { name: '未完成', color: RED.v },
}

export function getTaskTags({ has_miss, has_overdue, status }: InspectionTask) {
  return [
    ...has_miss === YES.v ? [{ name: '漏', color: RED.v }] : [],
    ...has_overdue === YES.v ? [{ name: '逾', color: RED.v }] : [],
    ...status && INSPECTION_TASK_STATUS[status] ? [INSPECTION_TASK_STATUS[status]] : [],
  ]
}

/** Returns the hours in which a task has to be done, such as "08:00-09:00". */
export const getTaskTime = ({ start_time, end_time }: InspectionTask) => start_time && `${start_time}-${end_time ?? ''}`
