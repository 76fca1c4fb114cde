/**
 * What the host around the app lays over the top of a page, as style variables. The browser and the
 * phone app know the height of their status bar by themselves, and have no menu button in the title bar.
 */
export function hostBars() {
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
