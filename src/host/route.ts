/** Decodes a text parameter of the page's URL. In the browser, it is already decoded. */
export function decodeOption(value = '') {
  // #ifndef H5
  try {
    return decodeURIComponent(value)
  }
  catch {
    return value
  }
  // #endif
  // #ifdef H5
  return value
  // #endif
}

/** Whether the browser history has a previous app page. A reload clears `getCurrentPages`, not the history. */
export function canGoBackInBrowser() {
  let hasPrevious = false
  // #ifdef H5
  // Unit tests run without a browser.
  hasPrevious = Boolean(globalThis.history?.state?.back)
  // #endif
  return hasPrevious
}

/** Whether the route in the browser's URL matches. Its page may still be loading. False on other platforms. */
export function isBrowserRoute(pattern: RegExp) {
  let isMatch = false
  // #ifdef H5
  // Unit tests run without a browser.
  isMatch = pattern.test(globalThis.location?.hash.slice(2) ?? '')
  // #endif
  return isMatch
}

/** Redirects unknown routes to `url`. The framework only reports an unknown route if the app starts with it. */
export function redirectUnknownRoutes(url: string) {
  // #ifdef H5
  (getApp() as any).$router.addRoute({ path: '/:missing(.*)', redirect: url })
  // #endif
}

interface Viewer {
  route?: string
  enterprise_id: number | string
}

/**
 * Who uses the current page: a customer if `route` is a customer page, otherwise staff. For shared pages, this is also
 * stored in the browser's history, because after a reload there is no previous page to derive it from. Don't rename the
 * key `opener`: after a reload, a new release may read what the previous one has stored.
 */
export let viewer: Viewer | undefined
// #ifdef H5
viewer = globalThis.history?.state?.opener
// #endif

export function setViewer(value: Viewer, isShared: boolean) {
  viewer = value
  // #ifdef H5
  if (isShared)
    history.replaceState({ ...history.state, opener: viewer }, '')
  // #endif
}

/**
 * Stores the viewer as soon as the URL of a shared page is set. `setViewer` only does so when the page is shown, and
 * the user may reload it before.
 */
export function storeViewerEarly(isShared: (route: string) => boolean, getViewer: () => Viewer) {
  // #ifdef H5
  (getApp() as any).$router.afterEach(({ path }: { path: string }) => {
    if (isShared(path.slice(1)) && !history.state.opener)
      history.replaceState({ ...history.state, opener: getViewer() }, '')
  })
  // #endif
}
