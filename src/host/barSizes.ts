/**
 * Returns CSS variables with the height of the status bar, and the width that WeChat's menu button covers at the right
 * edge of the page. The browser and the phone app set the height themselves and have no such button.
 */
export function getBarSizes() {
  let bars = {}
  // #ifdef MP-WEIXIN
  const { statusBarHeight, windowWidth } = uni.getSystemInfoSync()
  const { left } = uni.getMenuButtonBoundingClientRect()
  bars = {
    '--status-bar-height': `${statusBarHeight}px`,
    // Some phones return a wrong position when the app starts.
    '--menu-button-width': `${left > 0 && left < windowWidth ? windowWidth - left : 95}px`,
  }
  // #endif
  return bars
}
