/** What the device and the host around the app say of themselves. */
export interface SystemInfo extends UniApp.GetSystemInfoResult {
  /** "wxwork" inside WeCom, empty elsewhere. */
  environment?: string
}

export const systemInfo = (): SystemInfo => uni.getSystemInfoSync() as SystemInfo

/** The manifest's version code, which the browser and the mini program report as the installed one. */
export const builtInVersion = 1050

export function loadFont(family: string, address: string) {
  // #ifndef APP-PLUS
  uni.loadFontFace({
    global: true,
    family,
    source: `url("${encodeURI(address)}")`,
    success: () => console.log(`字体已加载：${family}`),
    fail: () => console.log(`字体未加载：${family}`),
  })
  // #endif
}

/** The windows of a browser share what is stored: tells when another one has written something under a key. */
export function onStoredElsewhere(key: string, changed: () => void) {
  // #ifdef H5
  addEventListener('storage', event => event.key === key && event.newValue && changed())
  // #endif
  void [key, changed]
}

/** Hands an error to the platform's report of unhandled errors; the caller goes on. */
export function reportError(message: string) {
  setTimeout(() => { throw new Error(message) })
}
