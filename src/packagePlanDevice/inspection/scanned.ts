import { term } from '@/state/terms'
import type { CardLine } from '@/types/card'
import type { CheckedTarget, DeviceScanResult, InspectionTask, TaskTarget } from '@/types/inspection'

export const getCodeLabel = (isProduct: boolean) => `${term(isProduct ? 'single.name' : 'device.name')}编号`

/** Returns the scanned device or product, its spot check plan, and the title and lines of its card. */
export function describeScanned({ device, single }: Pick<DeviceScanResult, 'device' | 'single'>) {
  const record = single ?? device ?? undefined
  const lines: CardLine[] = [
    ...record ? [{ label: getCodeLabel(Boolean(single)), value: record.code, type: 'txt' }] : [],
    { label: '负责人', value: record?.resp_user, type: 'user' },
  ]
  return {
    record,
    /** 1: device, 2: product. */
    type: single ? 2 as const : 1 as const,
    title: single ? single.goods?.name : device?.name,
    lines,
    plan: record?.point_inspection_plan ?? undefined,
  }
}

export function getLastCheckLine({ plan }: Pick<ReturnType<typeof describeScanned>, 'plan'>): CardLine {
  return { label: `上次${term('point_inspection.name')}时间`, value: plan?.last_execute_time, type: 'txt' }
}

/**
 * Initial state of a maintenance sheet: a device or product in a task, or a task that the user has selected after
 * scanning a device or product.
 */
export type InitialJobState = { data: TaskTarget, type: 1 | 2 } | { infoNotScan: InspectionTask, deviceList: CheckedTarget }

/** Maintenance of one device or product, which usually belongs to a task. */
export interface Job {
  /** The row that the user has selected on the previous page. */
  info: TaskTarget | InspectionTask
  target: CheckedTarget
  /** 1: device, 2: product */
  type: 1 | 2
  taskId?: number
}

export function toJob(initialState: InitialJobState): Job {
  if ('data' in initialState)
    return { info: initialState.data, target: initialState.data, type: initialState.type, taskId: initialState.data.inspection_task_id }
  const { infoNotScan: info, deviceList: target } = initialState
  return { info, target, type: info.plan?.type ?? 1, taskId: info.id }
}
