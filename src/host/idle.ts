/**
 * Loads a page's scripts and pictures before anybody opens it, once the page on top has nothing left to do. The phone app and the
 * mini program have them already. Nobody who saves data pays for what they may never open.
 */
export function loadWhenIdle(url: string, pictures: string[] = []) {
  // #ifdef H5
  const { connection } = navigator as Navigator & { connection?: { saveData?: boolean } }
  const load = () => {
    uni.preloadPage({ url })
    pictures.forEach((address) => { new Image().src = address })
  }
  if (connection?.saveData)
    return
  // Safari cannot tell when it is idle.
  if (window.requestIdleCallback)
    window.requestIdleCallback(load)
  else
    setTimeout(load, 1000)
  // #endif
}
