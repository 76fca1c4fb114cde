/**
 * Returns the height of the status bar and the width of the menu button that WeChat places over the page, as CSS
 * variables. The browser and the phone app set the height themselves and have no such button.
 */
export function getBarSizes() {
  let bars = {}
  // #ifdef MP-WEIXIN
  const { statusBarHeight, windowWidth } = uni.getSystemInfoSync()
  bars = {
    '--status-bar-height': `${statusBarHeight}px`,
    '--menu-button-width': `${windowWidth - uni.getMenuButtonBoundingClientRect().left}px`,
  }
  // #endif
  return bars
}
