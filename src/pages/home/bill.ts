import { decodeOption } from '@/host/route'
import { siteInfo } from '@/siteInfo'
import { showFormError } from '@/state/messages'
import { confirmScanCode } from '@/app/scanCodes'
import { navigateTo } from '@/state/navigation'
import { $auth } from '@/state/permissions'
import { write } from '@/host/storage'
import { getBillId } from './qrCodes'

const billActions = [
  { title: '报工', icon: 'report-icon.png', permission: 'produce.reportWork', page: '/packageProduce/produceBill/Detail?id=' },
  { title: '质检', icon: 'quality-icon.png', permission: 'produce.quality', page: '/packageProduce/quality/Bill?id=' },
]

export interface BillAction { title: string, icon: string, url: string }

/**
 * Handles the QR code of a production order that has opened the app. If the user has permission for one action, opens
 * its page. If there are several, returns them, so that the user can select one. Shows an error for other QR codes.
 */
export function handleBillCode(options: Record<string, string>): BillAction[] {
  const text = decodeOption(options.q).trim()
  if (!confirmScanCode(text, [siteInfo.qrHost, siteInfo.produceQrHost]))
    return []
  const id = getBillId(text)
  if (!id) {
    showFormError('二维码参数错误')
    return []
  }
  // The sign-in page reads this if the user isn't signed in.
  write('qrCodeUrl', { options, id })
  const allowedActions = billActions
    .filter(({ permission }) => $auth(permission))
    .map(({ title, icon, page }) => ({ title, icon, url: page + id }))
  if (allowedActions.length > 1)
    return allowedActions
  if (allowedActions.length)
    navigateTo({ url: allowedActions[0].url })
  return []
}
