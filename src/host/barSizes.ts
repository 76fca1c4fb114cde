/**
 * Returns CSS variables with the height of the status bar, and the width that WeChat's menu button covers at the right
 * edge of the page. The browser and the phone app set the height themselves and have no such button.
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
