import { siteInfo } from '@/siteInfo'
import { queryString } from '@/utils/text'

/** What a code on a device ("d") or on a sold product ("s") says; nothing for any other text. */
export function deviceCode(text: string): { type?: 'd' | 's', qr_id: string } | undefined {
  const qr_id = text.split('=')[1]
  const marker = text.split('#')[1] ?? ''
  const isDevice = marker.includes(siteInfo.deviceQr)
  const isProduct = marker.includes(siteInfo.singleProductQr)
  if (!qr_id || (!isDevice && !isProduct))
    return
  return isDevice && isProduct ? { qr_id } : { type: isDevice ? 'd' : 's', qr_id }
}

/** The production bill that a code names, ready for an address. */
export const billCode = (text: string) => encodeURIComponent(queryString(text, 'i') || '')
