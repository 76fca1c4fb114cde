import { scanCode } from '@/host/scanner'
import { siteInfo } from '@/siteInfo'
import { showFormError } from '@/state/messages'
import { queryString } from '@/utils/text'

/** Lets the user scan a QR code and returns its text, or undefined if they cancel or the scan fails. */
export function scanQrCode() {
  return scanCode({ onlyFromCamera: true, scanType: ['qrCode'] }).catch(reason => console.log('Failed to scan', reason))
}

/** Whether a text is from a QR code of this system. Shows an error if it isn't. */
export function confirmScanCode(text: string, roots = [siteInfo.qrRoot, siteInfo.oldQrRoot]) {
  const host = /^\w+:\/\/([^/?#]+)/.exec(text)?.[1]
  const hosts = host ? [host, host.replace(/:\d+$/, '')] : []
  if (roots.some(root => root && (host ? hosts.some(name => `.${name}`.endsWith(`.${root}`)) : text.includes(root))))
    return true
  showFormError('二维码错误')
  return false
}

export function getQrRoot(secure = true) {
  const scheme = secure ? 'https://' : 'http://'
  return siteInfo.qrRoot.startsWith(scheme) ? siteInfo.qrRoot : scheme + siteInfo.qrRoot
}

/**
 * Returns the text of the QR code that has opened a page. Some platforms pass it URL-encoded. If it can't be decoded,
 * returns "".
 */
function decodeLaunchText(q: string) {
  try {
    return (q.includes('?') ? q : decodeURIComponent(q)).trim()
  }
  catch {
    return ''
  }
}

/**
 * Parses the QR code that has opened a page. Returns a function that reads its parameters. If the code isn't from this
 * system, or a required parameter is missing, shows an error and returns undefined.
 */
export function readLaunchCode(q: string, ...required: string[]) {
  const text = decodeLaunchText(q)
  if (!confirmScanCode(text))
    return
  const getParameter = (key: string) => queryString(text, key) || ''
  if (required.every(getParameter))
    return getParameter
  showFormError('二维码参数错误')
}
