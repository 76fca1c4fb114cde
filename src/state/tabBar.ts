import { currentRoute } from './pageStack'
import { tabRoutes } from './routes'
import { $watch, globalData } from './session'

const messagesTab = 1
let watching = false

/** The badge can only be drawn while a tab page is on top; each tab page calls `init` when it shows. */
function drawBadge(count: number) {
  if (!tabRoutes.includes(`/${currentRoute()}`))
    return
  if (count > 0)
    uni.setTabBarBadge({ index: messagesTab, text: count > 99 ? '99+' : String(count), fail: () => {} })
  else
    uni.removeTabBarBadge({ index: messagesTab, fail: () => {} })
}

export function init() {
  drawBadge(globalData.not_read_msg_count)
  if (watching)
    return
  watching = true
  $watch('not_read_msg_count', drawBadge)
}

/** Full-screen prompts of a tab page hide the bar while they are up. */
export function show(flag: boolean) {
  flag ? uni.showTabBar({ fail: () => {} }) : uni.hideTabBar({ fail: () => {} })
}
