import type { CellLine } from '@/components/record/cells'
import { term } from '@/state/terms'
import type { DeviceScanResult, InspectionRecord } from '@/types/inspection'
import { getTargetName } from './targets'
import { describeScanned } from './scanned'

/** Initial state of the page with earlier spot checks. */
export interface InitialRecordsState {
  info: DeviceScanResult
  /** Whether the previous page is the form of a submitted check sheet, which back navigation has to skip. */
  isBackTwo?: boolean
}

/** Term for the kind of work: maintenance or spot checks. */
export type WorkTerm = 'inspection.name' | 'point_inspection.name'

/**
 * Returns the request parameters for the spot checks of a scanned device or product. `type` is a `MAINTENANCE_TYPE`
 * code.
 */
export function getSpotCheckQuery({ info }: Pick<InitialRecordsState, 'info'>, { type }: { type: number }) {
  const { record, plan } = describeScanned(info)
  return { plan_id: plan?.id, type, [info.single ? 'single_id' : 'device_id']: record?.id }
}

export function getRecordCells({ user, created_at, device, single }: InspectionRecord, workTerm: WorkTerm): CellLine[] {
  const targetTerm = device ? 'device.name' : single ? 'single.name' : undefined
  return [
    { label: '执行人', user },
    { label: '执行时间', value: created_at },
    ...targetTerm ? [{ label: term(workTerm) + term(targetTerm), value: getTargetName({ device, single }) }] : [],
  ]
}
