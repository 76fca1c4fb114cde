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
