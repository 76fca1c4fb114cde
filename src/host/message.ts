let duration = 0

/** A line of text over whatever page is on top, in place of the one that may still be there. */
export function showMessage(title: string, icon: 'none' | 'success', complete?: () => void) {
  // The browser build times a new message only when its duration differs from that of the message before.
  duration = duration === 2500 ? 2501 : 2500
  // #ifndef H5
  // Under a picture WeChat cuts the text after seven characters, and the box of phones is no wider.
  if (title.length > 7)
    icon = 'none'
  // #endif
  uni.showToast({ title, icon, duration, complete })
}

let isAsked = false

export function closeMessage() {
  isAsked = true
  uni.hideToast()
  isAsked = false
}

// #ifdef APP-PLUS
// The phone's framework also takes the message down when a page closes, which is just when most of them are told.
uni.addInterceptor('hideToast', { invoke: () => isAsked })
// #endif
