import { currentRoute } from './pageStack'
import { tabRoutes } from './routes'
import { $watch, globalData } from './session'

const messagesTab = 1
let isWatching = false

/**
 * Shows the number of unread messages on their tab. Only possible while a tab page is open, so each tab page calls
 * `init` when it is shown.
 */
function renderBadge(count: number) {
  if (!tabRoutes.includes(`/${currentRoute()}`))
    return
  if (count > 0)
    uni.setTabBarBadge({ index: messagesTab, text: count > 99 ? '99+' : String(count), fail: () => {} })
  else
    uni.removeTabBarBadge({ index: messagesTab, fail: () => {} })
}

export function init() {
  renderBadge(globalData.not_read_msg_count)
  if (isWatching)
    return
  isWatching = true
  $watch('not_read_msg_count', renderBadge)
}

/** Shows or hides the tab bar. */
export function show(isVisible: boolean) {
  isVisible ? uni.showTabBar({ fail: () => {} }) : uni.hideTabBar({ fail: () => {} })
}
