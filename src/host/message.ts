let duration = 0

/** Shows a toast on the current page. It replaces the previous one. */
export function showMessage(title: string, icon: 'none' | 'success', complete?: () => void) {
  // The browser build only restarts the timer if the duration changes.
  duration = duration === 2500 ? 2501 : 2500
  // #ifndef H5
  // Below an icon, WeChat cuts the text off after seven characters, and the phone app has no more space.
  if (title.length > 7)
    icon = 'none'
  // #endif
  uni.showToast({ title, icon, duration, complete })
}

let isClosing = false

export function closeMessage() {
  isClosing = true
  uni.hideToast()
  isClosing = false
}

// #ifdef APP-PLUS
// In the phone app, the framework also hides the toast when a page closes, which is when most toasts appear. Only
// `closeMessage` may hide it.
uni.addInterceptor('hideToast', { invoke: () => isClosing })
// #endif
