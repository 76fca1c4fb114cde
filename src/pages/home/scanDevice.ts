import { deviceScan } from '@/api/inspectionTask'
import { openPage } from '@/behaviors/pageChannel'
import { loadOnce } from '@/behaviors/sending'
import { showFormError } from '@/state/messages'
import { confirmScanCode } from '@/app/scanCodes'
import { deviceCode } from './codes'

const load = loadOnce(async (code: NonNullable<ReturnType<typeof deviceCode>>, qUrl: string) => {
  const { data } = await deviceScan(code)
  return { ...data, qrType: code.type, qr_id: code.qr_id, qUrl }
}, infoScan => openPage('/packagePlanDevice/inspectionPoint/InspectionScanDetail', { infoScanItem: { infoScan } }))

/**
 * Opens the details of a device or product after its QR code was scanned. Only the ID in the code is used: its URL is
 * never opened.
 */
export function showScanned(text: string) {
  if (!confirmScanCode(text))
    return
  const code = deviceCode(text)
  if (code)
    load(code, text)
  else
    showFormError('二维码错误')
}
