/**
 * Preloads the scripts and images of a page when the browser is idle, unless its data saver is on. Does nothing on
 * other platforms.
 */
export function preloadPage(url: string, images: string[] = []) {
  // #ifdef H5
  const { connection } = navigator as Navigator & { connection?: { saveData?: boolean } }
  const load = () => {
    uni.preloadPage({ url })
    images.forEach((imageUrl) => { new Image().src = imageUrl })
  }
  if (connection?.saveData)
    return
  // Safari doesn't support requestIdleCallback.
  if (window.requestIdleCallback)
    window.requestIdleCallback(load)
  else
    setTimeout(load, 1000)
  // #endif
}
