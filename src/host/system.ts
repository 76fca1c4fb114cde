/** What the device and the host around the app say of themselves. */
export interface SystemInfo extends UniApp.GetSystemInfoResult {
  /** "wxwork" inside WeCom, empty elsewhere. */
  environment?: string
}

export const systemInfo = (): SystemInfo => uni.getSystemInfoSync() as SystemInfo

/** What this build is for, where a yes or no is all. Longer passages for one target stand in conditional comments. */
export const target = process.env.UNI_PLATFORM as 'h5' | 'mp-weixin' | 'app'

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

/** Tells when another window of the browser has put a text in place of one that was stored, or has taken it away. */
export function onStoredElsewhere(key: string, changed: (text: string | null, before: string | null) => void) {
  // #ifdef H5
  addEventListener('storage', event => event.key === key && changed(event.newValue, event.oldValue))
  // #endif
  void [key, changed]
}

/** Hands an error to the platform's report of unhandled errors; the caller goes on. */
export function reportError(message: string) {
  setTimeout(() => { throw new Error(message) })
}
