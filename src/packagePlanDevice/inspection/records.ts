import type { CellLine } from '@/components/record/cells'
import { term } from '@/state/terms'
import type { DeviceScanResult, InspectionRecord } from '@/types/inspection'
import { nameWithCode } from './objects'
import { scannedObject } from './scanned'

/** Initial state of the page with earlier spot checks. */
export interface RecordsStart {
  info: DeviceScanResult
  /** Set if the previous page is a submitted sheet. Back navigation then skips it. */
  isBackTwo?: boolean
}

export type Work = 'inspection.name' | 'point_inspection.name'

/** Returns the request parameters for the spot checks of a scanned device or product. */
export function spotCheckQuery({ info }: Pick<RecordsStart, 'info'>, { type }: { type: number }) {
  const { record, plan, type: kind } = scannedObject(info)
  return { plan_id: plan?.id, type, [kind === 1 ? 'device_id' : 'single_id']: record?.id }
}

export function recordCells({ user, created_at, device, single }: InspectionRecord, work: Work): CellLine[] {
  const of = device ? 'device.name' : single ? 'single.name' : undefined
  return [
    { label: '执行人', user },
    { label: '执行时间', value: created_at },
    ...of ? [{ label: term(work) + term(of), value: nameWithCode({ device, single }) }] : [],
  ]
}
