import type { CellLine } from '@/components/record/cells'
import { term } from '@/state/terms'
import type { DeviceScanResult, InspectionRecord } from '@/types/inspection'
import { getNameWithCode } from './objects'
import { describeScanned } from './scanned'

/** Initial state of the page with earlier spot checks. */
export interface InitialRecordsState {
  info: DeviceScanResult
  /** Set if the previous page is a submitted sheet. Back navigation then skips it. */
  isBackTwo?: boolean
}

export type WorkTerm = 'inspection.name' | 'point_inspection.name'

/** Returns the request parameters for the spot checks of a scanned device or product. */
export function getSpotCheckQuery({ info }: Pick<InitialRecordsState, 'info'>, { type }: { type: number }) {
  const { record, plan, type: kind } = describeScanned(info)
  return { plan_id: plan?.id, type, [kind === 1 ? 'device_id' : 'single_id']: record?.id }
}

export function getRecordCells({ user, created_at, device, single }: InspectionRecord, work: WorkTerm): CellLine[] {
  const objectTerm = device ? 'device.name' : single ? 'single.name' : undefined
  return [
    { label: '执行人', user },
    { label: '执行时间', value: created_at },
    ...objectTerm ? [{ label: term(work) + term(objectTerm), value: getNameWithCode({ device, single }) }] : [],
  ]
}
