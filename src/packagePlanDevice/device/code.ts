import { confirmScanCode } from '@/app/scanCodes'
import { siteInfo } from '@/siteInfo'
import { showFormError } from '@/state/messages'
import { term } from '@/state/terms'
import { queryString } from '@/utils/text'

/** The id that the code of a device tells. Of any other text it says why that won't do for `use`, such as "查询". */
export function readDeviceCode(text: string, use: string) {
  if (!confirmScanCode(text))
    return
  const id = queryString(text, 'qr_id')
  if (text.includes(siteInfo.singleProductQr))
    showFormError(`这是一个${term('single.name')}二维码，无法${use}${term('device.name')}。`)
  else if (id)
    return id
  else
    showFormError('二维码参数错误')
}

/** The number that stands below a printed code, as somebody has typed it; nothing when it is none. */
export function readCodeNumber(typed: string) {
  const digits = typed.replace(/\s/g, '')
  return /^\d+$/.test(digits) ? Number(digits) : 0
}
