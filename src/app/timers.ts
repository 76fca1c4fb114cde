import { currentRoute } from '@/state/pageStack'
import { getSender } from '@/state/sender'
import { updateToday } from '@/state/today'
import { getNotReadMsgCount } from './account'
import { createPoller } from './poller'
import { reportPosition } from './position'

function ifSignedIn(run: () => void) {
  return () => {
    if (getSender().token)
      run()
  }
}

const messagePoller = createPoller(300_000, ifSignedIn(() => {
  getNotReadMsgCount()
  updateToday()
}))

const positionPoller = createPoller(60_000, ifSignedIn(reportPosition))

const brandPoller = createPoller(60_000, ifSignedIn(() => setTimeout(() => {
  if (currentRoute() === 'pages/Index')
    uni.$emit('brandUpgrade', {})
}, 1000)))

/**
 * Emits "brandUpgrade" now and every minute, but only while the home page is shown. If the app has its own branding,
 * the home page then checks for a new version.
 */
export const checkBrandUpgrade = brandPoller.start

export function startSessionTimers() {
  messagePoller.start()
  positionPoller.start()
  brandPoller.start()
}

export function stopSessionTimers() {
  messagePoller.stop()
  positionPoller.stop()
  brandPoller.stop()
}
