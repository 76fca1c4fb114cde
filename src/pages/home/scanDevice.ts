import { deviceScan } from '@/api/inspectionTask'
import { openPage } from '@/behaviors/pageChannel'
import { loadOnce } from '@/behaviors/sending'
import { showFormError } from '@/state/messages'
import { confirmScanCode } from '@/app/scanCodes'
import { parseDeviceCode } from './qrCodes'

const openDetails = loadOnce(async (code: NonNullable<ReturnType<typeof parseDeviceCode>>, qUrl: string) => {
  const { data } = await deviceScan(code)
  return { ...data, qrType: code.type, qr_id: code.qr_id, qUrl }
}, infoScan => openPage('/packagePlanDevice/inspectionPoint/InspectionScanDetail', { infoScanItem: { infoScan } }))

/** Opens the details of a device or product after its QR code was scanned. Never opens the URL in the code. */
export function openScannedDevice(text: string) {
  if (!confirmScanCode(text))
    return
  const code = parseDeviceCode(text)
  if (code)
    openDetails(code, text)
  else
    showFormError('二维码错误')
}
