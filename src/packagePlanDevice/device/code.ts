import { confirmScanCode } from '@/app/scanCodes'
import { siteInfo } from '@/siteInfo'
import { showFormError } from '@/state/messages'
import { term } from '@/state/terms'
import { queryString } from '@/utils/text'

/**
 * Returns the ID in a device's QR code. For other codes, shows an error and returns undefined. `verb` is what the user
 * can't do with the QR code of a product, for example "查询".
 */
export function readDeviceQrId(text: string, verb: string) {
  if (!confirmScanCode(text))
    return
  const id = queryString(text, 'qr_id')
  if (text.includes(siteInfo.singleProductQr))
    showFormError(`这是一个${term('single.name')}二维码，无法${verb}${term('device.name')}。`)
  else if (id)
    return id
  else
    showFormError('二维码参数错误')
}

/** Converts the typed number of a QR code. Returns 0 if it is empty or contains anything but digits and spaces. */
export function readCodeNumber(input: string) {
  const digits = input.replace(/\s/g, '')
  return /^\d+$/.test(digits) ? Number(digits) : 0
}
