import { shallowRef } from 'vue'
import { deviceScan } from '@/api/inspectionTask'
import { createReloader, onShowOrChange } from '@/behaviors/onShowOrChange'
import { useInitialState } from '@/behaviors/pageChannel'
import type { DeviceScanResult } from '@/types/inspection'

/** Scan result with the scanned code, to load it again. `qrType` is "d" for a device, "s" for a product. */
export type Scan = DeviceScanResult & { qrType: 'd' | 's', qr_id: string }

/**
 * Provides the scan result that the previous page sends as one of these events. Loads it again after a check sheet was
 * submitted or a device has changed.
 */
export function useScan(...events: string[]) {
  const scan = shallowRef<Scan>()

  useInitialState(events, (initialState: { infoScan: Scan } | { infoNotScan: Scan }) => {
    scan.value = 'infoScan' in initialState ? initialState.infoScan : initialState.infoNotScan
  })

  async function reloadScan() {
    const { qrType, qr_id } = scan.value!
    const { data } = await deviceScan({ type: qrType, qr_id })
    return scan.value = { ...data, qrType, qr_id }
  }

  const reload = async () => scan.value && reloadScan().catch(reason => console.log('Failed to reload the scan result', reason))
  onShowOrChange(createReloader(reload, 'inspection_record', 'point_inspection_record', 'device'))

  return { scan, reloadScan }
}
