import { siteInfo } from '@/siteInfo'
import { queryString } from '@/utils/text'

/**
 * Parses the QR code of a device ("d") or a product ("s"). `type` is missing if the code fits both. Returns undefined
 * for any other text.
 */
export function parseDeviceCode(text: string): { type?: 'd' | 's', qr_id: string } | undefined {
  const qr_id = text.split('=')[1]
  const marker = text.split('#')[1] ?? ''
  const isDevice = marker.includes(siteInfo.deviceQr)
  const isProduct = marker.includes(siteInfo.singleProductQr)
  if (!qr_id || (!isDevice && !isProduct))
    return
  return isDevice && isProduct ? { qr_id } : { type: isDevice ? 'd' : 's', qr_id }
}

/** Returns the ID of a production order from its QR code, encoded for use in a URL. */
export const getBillId = (text: string) => encodeURIComponent(queryString(text, 'i') || '')
