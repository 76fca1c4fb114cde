import { decodeOption } from '@/host/route'
import { siteInfo } from '@/siteInfo'
import { showFormError } from '@/state/messages'
import { confirmScanCode } from '@/app/scanCodes'
import { navigateTo } from '@/state/navigation'
import { $auth } from '@/state/rights'
import { write } from '@/host/storage'
import { billCode } from './codes'

const ways = [
  { title: '报工', icon: 'report-icon.png', right: 'produce.reportWork', page: '/packageProduce/produceBill/Detail?id=' },
  { title: '质检', icon: 'quality-icon.png', right: 'produce.quality', page: '/packageProduce/quality/Bill?id=' },
]

export interface BillWay { title: string, icon: string, url: string }

/**
 * Call it if the QR code of a production order has opened the app. If the user may do several things with the order,
 * returns them for selection. If there is only one, opens its page.
 */
export function openBill(options: Record<string, string>): BillWay[] {
  const text = decodeOption(options.q)
  if (!confirmScanCode(text, [siteInfo.qrHost, siteInfo.produceQrHost]))
    return []
  const id = billCode(text)
  if (!id) {
    showFormError('二维码参数错误')
    return []
  }
  // The sign-in page reads this if the user isn't signed in.
  write('qrCodeUrl', { options, id })
  const open = ways.filter(({ right }) => $auth(right)).map(({ title, icon, page }) => ({ title, icon, url: page + id }))
  if (open.length > 1)
    return open
  if (open.length)
    navigateTo({ url: open[0].url })
  return []
}
