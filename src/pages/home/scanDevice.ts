import { deviceScan } from '@/api/inspectionTask'
import { openPage } from '@/behaviors/pageChannel'
import { showFormError } from '@/state/messages'
import { confirmScanCode } from '@/app/scanCodes'
import { toastService } from '@/state/toast'
import { deviceCode } from './codes'

/** Shows what is known of the device or product whose code was scanned. Nothing but its id is taken from the code. */
export async function showScanned(text: string) {
  if (!confirmScanCode(text))
    return
  const code = deviceCode(text)
  if (!code)
    return showFormError('二维码错误')
  toastService.loading({ message: '加载中...', forbidClick: true, delay: 0 })
  const { data } = await deviceScan(code)
  openPage('/packagePlanDevice/inspectionPoint/InspectionScanDetail', { infoScanItem: {
    infoScan: { ...data, qrType: code.type, qr_id: code.qr_id, qUrl: text },
  } })
}
