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

export function goToPast() {
  // #ifdef H5
  history.back()
  // #endif
}
