import { closeLayer, holdingLayer, leave } from './backAction'

// #ifdef H5
/** A browser tells of its way back when it has left the page already. While it is sent forward again, no page opens or closes. */
let returning: Promise<void> | undefined
let arrive = () => {}

/** How far the browser is from the page that is shown: the router is not told of what is held. */
export const wayTo = (state: any) => (getApp() as any).$router.options.history.state.position - (state?.position ?? 0)

function sendForward(steps: number) {
  const own = returning = new Promise<void>((resolve) => {
    arrive = () => {
      returning = returning === own ? undefined : returning
      resolve()
    }
  })
  history.go(steps)
  // For the case that there was nothing to go to.
  setTimeout(arrive, 1000)
}

// Tests of logic have no browser.
globalThis.addEventListener?.('popstate', (event) => {
  const layer = holdingLayer()
  // An entry that is new, as after a tapped link, has no state yet.
  if (!event.state || !(returning || layer))
    return
  event.stopImmediatePropagation()
  const steps = wayTo(event.state)
  if (!returning) {
    // A page that a link opened counts as being in the place of the one before it.
    sendForward(steps || 1)
    closeLayer(layer!)
  }
  else if (steps) {
    // Somebody has gone back again meanwhile.
    history.go(steps)
  }
  else {
    arrive()
  }
}, true)
// #endif

/** Comes after all other interceptors: behind one that answers with a promise, the framework hands nothing on. */
export function waitForReturn() {
  // #ifdef H5
  for (const api of ['navigateTo', 'redirectTo', 'navigateBack', 'reLaunch', 'switchTab'])
    uni.addInterceptor(api, { invoke: options => returning?.then(() => options) })
  // #endif
}

/** To the page from which somebody has come, where the framework has none below, as after a reload. */
export function goToPast() {
  // #ifdef H5
  leave()
  history.back()
  // #endif
}
