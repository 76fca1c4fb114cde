import type { CellLine } from '@/components/record/cells'
import { term } from '@/state/terms'
import type { DeviceScanResult, InspectionRecord } from '@/types/inspection'
import { nameWithCode } from './objects'
import { scannedObject } from './scanned'

/** With what a spot check opens the records that lie beneath it. */
export interface RecordsStart {
  info: DeviceScanResult
  /** A sheet that has been sent stays below; back leaves it, too. */
  isBackTwo?: boolean
}

export type Work = 'inspection.name' | 'point_inspection.name'

/** Which records belong to a spot check, whose plan is the machine's own. */
export function spotCheckQuery({ info }: Pick<RecordsStart, 'info'>, { type }: { type: number }) {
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
