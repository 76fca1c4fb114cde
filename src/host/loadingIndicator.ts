/**
 * The loading indicator in the framework's title bar. Pages with their own title bar don't have this indicator, so
 * errors are ignored. The phone app doesn't use it, because its indicator is a box in the middle of the screen, and
 * hiding it also hides the framework's toasts.
 */
// #ifndef APP-PLUS
type ToggleIndicator = (options: { fail: () => void }) => void
const ignoreErrors = { fail: () => {} }
// #endif

export function showBarLoading() {
  // #ifndef APP-PLUS
  (uni.showNavigationBarLoading as ToggleIndicator)(ignoreErrors)
  // #endif
}

export function hideBarLoading() {
  // #ifndef APP-PLUS
  (uni.hideNavigationBarLoading as ToggleIndicator)(ignoreErrors)
  // #endif
}
