/** Information about the device and the platform. */
export interface SystemInfo extends UniApp.GetSystemInfoResult {
  /** "wxwork" inside WeCom, otherwise empty. */
  environment?: string
}

export const systemInfo = (): SystemInfo => uni.getSystemInfoSync() as SystemInfo

export const isComputer = () => /Windows|Mac/i.test(systemInfo().system)

/** The platform of this build, for short conditions. Longer code for one platform uses conditional compilation. */
export const platform = process.env.UNI_PLATFORM as 'h5' | 'mp-weixin' | 'app'

/** Returns the functions that only exist in WeCom's mini programs, or undefined on other platforms. */
export function getWeCom(): any {
  // #ifdef MP-WEIXIN
  return (wx as any).qy
  // #endif
}

/** Whether this is the built-in browser of another app, such as WeChat. These browsers ignore downloads. */
export function isAppBrowser() {
  // #ifdef H5
  // The browser of Vivo phones also identifies itself as a web view. On iPhones, most apps don't mention Safari.
  return /MicroMessenger|AliApp|Lark|; wv\)(?!.*VivoBrowser)|AppleWebKit(?!.*Safari)/.test(navigator.userAgent)
  // #endif
}

/**
 * Opens a URL in a new tab. Throws if the browser blocks it. In the browsers of other apps, which may have no tabs, the
 * URL replaces the page if the user agrees.
 */
export function openTab(url: string) {
  // #ifdef H5
  // Web apps on an iPhone's home screen also look like the browser of another app, but they open a new tab.
  if (isAppBrowser() && !(navigator as any).standalone) {
    // eslint-disable-next-line no-alert
    if (confirm('将离开当前页面，未保存的内容可能丢失。是否继续？'))
      location.href = url
    return
  }
  const tab = window.open(url)
  if (!tab)
    throw new Error('The browser has blocked the new tab')
  tab.opener = null
  // #endif
}

export function loadFont(family: string, fontUrl: string) {
  // #ifndef APP-PLUS
  uni.loadFontFace({
    global: true,
    family,
    source: `url("${encodeURI(fontUrl)}")`,
    success: () => console.log(`Font loaded: ${family}`),
    fail: () => console.log(`Font not loaded: ${family}`),
  })
  // #endif
}

/** Calls `callback` when another browser window changes or removes the value of this key. */
export function onStorageChange(key: string, callback: (text: string | null, previousText: string | null) => void) {
  // #ifdef H5
  addEventListener('storage', event => event.key === key && callback(event.newValue, event.oldValue))
  // #endif
}

/** Passes an error to the platform's handler for unhandled errors. The calling function continues. */
export function reportError(message: string) {
  setTimeout(() => { throw new Error(message) })
}
