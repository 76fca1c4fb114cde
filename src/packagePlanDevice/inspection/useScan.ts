import { shallowRef } from 'vue'
import { deviceScan } from '@/api/inspectionTask'
import { onShowOrChange } from '@/behaviors/onShowOrChange'
import { useInitialState } from '@/behaviors/pageChannel'
import { followChanges } from '@/state/changes'
import type { DeviceScanResult } from '@/types/inspection'

/** What is known of a scanned machine, with the code by which it can be asked for again. */
export type Scan = DeviceScanResult & { qrType: 'd' | 's', qr_id: string }

/** The scan with which the page was opened, under one of these events. Sheets that are sent meanwhile, and changes of machines, make it anew. */
export function useScan(...events: string[]) {
  const scan = shallowRef<Scan>()
  const { reloadIfChanged } = followChanges('inspection_record', 'point_inspection_record', 'device')

  useInitialState(events, (start: { infoScan: Scan } | { infoNotScan: Scan }) => {
    scan.value = 'infoScan' in start ? start.infoScan : start.infoNotScan
  })

  async function scanAgain() {
    const { qrType, qr_id } = scan.value!
    const { data } = await deviceScan({ type: qrType, qr_id })
    return scan.value = { ...data, qrType, qr_id }
  }

  onShowOrChange(() => {
    if (scan.value)
      reloadIfChanged(() => scanAgain().catch(reason => console.log('Failed to reload the scan result', reason)))
  })

  return { scan, scanAgain }
}
