// #ifdef H5
import { h, render } from 'vue'
import { openOverlay } from './backNavigation'

function scanInBrowser(onlyQrCodes: boolean) {
  return new Promise<string | undefined>((resolve) => {
    function finish(text?: string) {
      render(null, overlay)
      overlay.remove()
      resolve(text)
    }
    const cancel = () => finish()
    // eslint-disable-next-line no-alert
    const requestTypedCode = () => finish(prompt('请输入码的内容') ?? undefined)
    // Covers the page while the scanner loads, so that the user can't start a second scan.
    const overlay = openOverlay(cancel)
    import('./BrowserScanner.vue').then(({ default: BrowserScanner }) => {
      if (overlay.isConnected)
        render(h(BrowserScanner, { onlyQrCodes, onRead: finish, onType: requestTypedCode, onCancel: cancel }), overlay)
    }, () => overlay.isConnected && requestTypedCode())
  })
}
// #endif

/**
 * Scans a code with the camera and returns its text, or undefined if the user cancels. Some codes end with a blank or a
 * line break, which is removed. In browsers without access to a camera, the user types the text.
 */
export async function scanCode(options: UniApp.ScanCodeOptions = {}): Promise<string | undefined> {
  // #ifdef H5
  return (await scanInBrowser(options.scanType?.join() === 'qrCode'))?.trim()
  // #endif
  // #ifdef APP-PLUS
  // Otherwise the scanner would only show a black screen.
  if (plus.os.name === 'iOS' && uni.getAppAuthorizeSetting().cameraAuthorized === 'denied')
    return void uni.showModal({ content: '请在系统设置中允许使用相机', showCancel: false })
  // #endif
  // #ifndef H5
  try {
    return (await uni.scanCode(options)).result?.trim()
  }
  catch (reason: any) {
    if (/cancel/i.test(reason?.errMsg))
      return
    throw reason
  }
  // #endif
}
