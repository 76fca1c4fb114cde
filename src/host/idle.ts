/**
 * Loads a page's scripts before anybody opens it, once the page on top has nothing left to do. The phone app and the
 * mini program have them already. Nobody who saves data pays for what they may never open.
 */
export function loadWhenIdle(url: string) {
  // #ifdef H5
  const { connection } = navigator as Navigator & { connection?: { saveData?: boolean } }
  const load = () => { uni.preloadPage({ url }) }
  if (connection?.saveData)
    return
  // Safari cannot tell when it is idle.
  if (window.requestIdleCallback)
    window.requestIdleCallback(load)
  else
    setTimeout(load, 1000)
  // #endif
}
