// #ifdef MP-WEIXIN
const logFailure = { fail: ({ errMsg }: { errMsg: string }) => console.log('Failed to hide a button of WeChat', errMsg) }
// #endif

/** Hides WeChat's share menu on the current page. Call it when the page is shown. */
export function hideShareMenu() {
  // #ifdef MP-WEIXIN
  wx.hideShareMenu(logFailure)
  // #endif
}

/** Hides WeChat's home button on the current page. Call it when the page is shown. */
export function hideHomeButton() {
  // #ifdef MP-WEIXIN
  // Old versions of WeCom may not have this function.
  wx.hideHomeButton?.(logFailure)
  // #endif
}
