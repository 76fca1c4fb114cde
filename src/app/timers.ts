import { currentRoute } from '@/state/pageStack'
import { sender } from '@/state/sender'
import { updateToday } from '@/state/today'
import { getNotReadMsgCount } from './account'
import { poller } from './poller'

function whenSignedIn(run: () => void) {
  return () => {
    if (sender().token)
      run()
  }
}

const notRead = poller(300_000, whenSignedIn(() => {
  getNotReadMsgCount()
  updateToday()
}))

const brandUpgrade = poller(60_000, whenSignedIn(() => setTimeout(() => {
  if (currentRoute() === 'pages/Index')
    uni.$emit('brandUpgrade', {})
}, 1000)))

/** Emits `brandUpgrade` now and every minute. The home page then checks for a new version of the brand's app. */
export const checkBrandUpgrade = brandUpgrade.start

export function startSessionTimers() {
  notRead.start()
  brandUpgrade.start()
}

export function stopSessionTimers() {
  notRead.stop()
  brandUpgrade.stop()
}
