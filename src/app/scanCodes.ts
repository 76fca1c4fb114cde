import { scanCode } from '@/host/scanner'
import { siteInfo } from '@/siteInfo'
import { showFormError } from '@/state/messages'
import { queryString } from '@/utils/text'

/** The text of a code before the camera; nothing when none was scanned. */
export function scanText() {
  return scanCode({ onlyFromCamera: true, scanType: ['qrCode'] }).catch(reason => console.log('Failed to scan', reason))
}

/** Whether a scanned text is a code of this system; says so when it is not. */
export function confirmScanCode(text: string, roots = [siteInfo.qrRoot, siteInfo.oldQrRoot]) {
  const host = /^\w+:\/\/([^/?#]+)/.exec(text)?.[1]
  const names = host ? [host, host.replace(/:\d+$/, '')] : []
  if (roots.some(root => root && (host ? names.some(name => `.${name}`.endsWith(`.${root}`)) : text.includes(root))))
    return true
  showFormError('二维码错误')
  return false
}

export function getQrRoot(secure = true) {
  const scheme = secure ? 'https://' : 'http://'
  return siteInfo.qrRoot.startsWith(scheme) ? siteInfo.qrRoot : scheme + siteInfo.qrRoot
}

/** The text that was scanned to open a page. Some hosts hand it on encoded; a broken one is no code of ours. */
function scannedText(q: string) {
  try {
    return q.includes('?') ? q : decodeURIComponent(q)
  }
  catch {
    return ''
  }
}

/**
 * What the code says by whose scan a page was opened: a function that reads its parameters. Nothing, after a word to
 * the person, when the code is not one of this system or lacks a required parameter.
 */
export function readLaunchCode(q: string, ...required: string[]) {
  const text = scannedText(q)
  if (!confirmScanCode(text))
    return
  const parameter = (key: string) => queryString(text, key) || ''
  if (required.every(parameter))
    return parameter
  showFormError('二维码参数错误')
}
