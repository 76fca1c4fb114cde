import type { CellLine } from '@/components/record/cells'
import { term } from '@/state/terms'
import type { CheckedObject, DeviceScanResult, InspectionRecord, InspectionTask, TaskObject } from '@/types/inspection'
import { nameWithCode } from './objects'
import { scannedObject } from './scanned'

/** With what a sheet opens the records that lie beneath it. */
export interface RecordsStart<I> {
  info: I
  /** The machine or product. */
  deviceList: CheckedObject
  /** A sheet that has been sent stays below; back leaves it, too. */
  isBackTwo?: boolean
}

export type Work = 'inspection.name' | 'point_inspection.name'

/** Which maintenance records belong to a sheet. After a scan its `info` is the task, otherwise the machine's row. */
export function maintenanceQuery({ info, deviceList }: RecordsStart<InspectionTask | TaskObject>, { type, scanType }: { type: number, scanType: number }) {
  return {
    plan_id: info.plan_id,
    inspection_task_id: scanType === 3 ? info.id : (info as TaskObject).inspection_task_id,
    type,
    [type === 1 ? 'device_id' : 'single_id']: deviceList.id,
  }
}

/** The same for a spot check, which belongs to a plan of the machine's own. */
export function spotCheckQuery({ info }: Pick<RecordsStart<DeviceScanResult>, 'info'>, { type }: { type: number }) {
  const { record, plan, type: kind } = scannedObject(info)
  return { plan_id: plan?.id, type, [kind === 1 ? 'device_id' : 'single_id']: record?.id }
}

/** Who has filled a sheet, when and for what. */
export function recordCells({ user, created_at, device, single }: InspectionRecord, work: Work): CellLine[] {
  const of = device ? 'device.name' : single ? 'single.name' : undefined
  return [
    { label: '执行人', user },
    { label: '执行时间', value: created_at },
    ...of ? [{ label: term(work) + term(of), value: nameWithCode({ device, single }) }] : [],
  ]
}
