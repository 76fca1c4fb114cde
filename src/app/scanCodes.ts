import { siteInfo } from '@/siteInfo'
import { showFormError } from '@/state/messages'

/** Whether a scanned text is a code of this system; says so when it is not. */
export function confirmScanCode(text: string, roots = [siteInfo.qrRoot, siteInfo.oldQrRoot]) {
  const host = /^\w+:\/\/([^/?#]+)/.exec(text)?.[1]
  if (roots.some(root => root && (host ? `.${host}`.endsWith(`.${root}`) : text.includes(root))))
    return true
  showFormError('二维码错误')
  return false
}

export function getQrRoot(secure = true) {
  const scheme = secure ? 'https://' : 'http://'
  return siteInfo.qrRoot.startsWith(scheme) ? siteInfo.qrRoot : scheme + siteInfo.qrRoot
}
