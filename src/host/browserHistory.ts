import { closeLayer, getBlockingLayer, skipLayers } from './backNavigation'

// #ifdef H5
/**
 * Browsers only report back navigation after it has happened. To keep the page open, the browser is sent forward again.
 * This promise is pending until the browser has returned to the page. In the meantime, no other page opens or closes.
 */
let pendingReturn: Promise<void> | undefined
let finishReturn = () => {}

const getRouterHistory = () => (getApp() as any).$router.options.history

/** Returns the position of the current page in the browser's history. */
export const getCurrentPosition = (): number => getRouterHistory().state.position

/**
 * Returns how many history entries the browser is behind the current page. The router still has the position of that
 * page, because it isn't notified of back navigation that closes a layer.
 */
export const getStepsBehind = (state: any) => getCurrentPosition() - (state.position ?? 0)

function goForward(steps: number) {
  const newReturn = pendingReturn = new Promise<void>((resolve) => {
    finishReturn = () => {
      pendingReturn = pendingReturn === newReturn ? undefined : pendingReturn
      resolve()
    }
  })
  history.go(steps)
  // If there is no history entry to go to, the browser emits no event.
  setTimeout(finishReturn, 1000)
}

// Unit tests run without a browser.
globalThis.addEventListener?.('popstate', (event) => {
  const layer = getBlockingLayer()
  // The user has left the copy of this entry, see `addFullScreenLayer`, so skip the original.
  if (event.state?.hasCopy && !pendingReturn && !layer && !getStepsBehind(event.state)) {
    event.stopImmediatePropagation()
    // If there is no previous entry, or the user returns with the forward button, the app continues on this entry. So
    // store the current page in it, and don't skip it again.
    const router = getRouterHistory()
    router.replace(router.location, { ...router.state, hasCopy: false, isCopy: false })
    return history.back()
  }
  // New history entries, for example after a tap on a link, have no state yet.
  if (!event.state || !(pendingReturn || layer))
    return
  event.stopImmediatePropagation()
  const steps = getStepsBehind(event.state)
  if (!pendingReturn) {
    // A page that was opened by a link has the same position as the page before it.
    goForward(steps || 1)
    closeLayer(layer!)
  }
  else if (steps) {
    // The user has navigated back again in the meantime.
    history.go(steps)
  }
  else {
    finishReturn()
  }
}, true)
// #endif

/**
 * Delays opening and closing pages while the browser is sent forward. Call it after all other interceptors have been
 * added, because the framework skips those that follow an interceptor that returns a promise.
 */
export function delayNavigation() {
  // #ifdef H5
  for (const api of ['navigateTo', 'redirectTo', 'navigateBack', 'reLaunch', 'switchTab'])
    uni.addInterceptor(api, { invoke: options => pendingReturn?.then(() => options) })
  // #endif
}

/** Navigates back in the browser's history. Used if the app has no previous page, for example after a reload. */
export function goBackInBrowser() {
  // #ifdef H5
  skipLayers()
  history.back()
  // #endif
}
