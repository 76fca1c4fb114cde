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

/** The app was opened by the code of a production bill. Answers the ways on when the user has to choose between them. */
export function openBill(options: Record<string, string>): BillWay[] {
  const text = decodeOption(options.q)
  if (!confirmScanCode(text, [siteInfo.qrHost, siteInfo.produceQrHost]))
    return []
  const id = billCode(text)
  if (!id) {
    showFormError('二维码参数错误')
    return []
  }
  // The sign-in page goes on with it when nobody is signed in.
  write('qrCodeUrl', { options, id })
  const open = ways.filter(({ right }) => $auth(right)).map(({ title, icon, page }) => ({ title, icon, url: page + id }))
  if (open.length > 1)
    return open
  if (open.length)
    navigateTo({ url: open[0].url })
  return []
}
