/** A text option of the page's address as it was before it was encoded; the browser build decodes it by itself. */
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

/** After a reload only one page is open, but the browser still knows from which one somebody has come. */
export function hasPast() {
  let past = false
  // #ifdef H5
  // Tests of logic have no browser.
  past = Boolean(globalThis.history?.state?.back)
  // #endif
  return past
}

/** The framework tells of a link to a missing page only when the app starts with it. This leads the later ones on to `url`. */
export function leadDeadLinks(url: string) {
  // #ifdef H5
  (getApp() as any).$router.addRoute({ path: '/:missing(.*)', redirect: url })
  // #endif
}

interface Viewer {
  route?: string
  enterprise_id: number | string
}

/**
 * Who looks at the page on top, as the page below tells. For a shared page a browser still knows it after a reload, when
 * nothing lies below any more. Its key `opener` must stay: the reload may bring a new release.
 */
export let viewer: Viewer | undefined
// #ifdef H5
viewer = globalThis.history?.state?.opener
// #endif

export function keepViewer(value: Viewer, isShared: boolean) {
  viewer = value
  // #ifdef H5
  if (isShared)
    history.replaceState({ ...history.state, opener: viewer }, '')
  // #endif
}

/** The same as soon as a shared page has its address: on a slow line somebody may load it anew before it comes. */
export function foretellViewer(isShared: (route: string) => boolean, find: () => Viewer) {
  // #ifdef H5
  (getApp() as any).$router.afterEach(({ path }: { path: string }) => {
    if (isShared(path.slice(1)) && !history.state.opener)
      history.replaceState({ ...history.state, opener: find() }, '')
  })
  // #endif
}
