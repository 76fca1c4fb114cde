/**
 * The small indicator in the framework's title bar; pages that draw their own bar have none, which is no failure.
 * On phones it would be a box in the middle of the screen, and its end would take every toast of the framework down.
 */
// #ifndef APP-PLUS
type Indicator = (options: { fail: () => void }) => void
const ignore = { fail: () => {} }
// #endif

export function showBarLoading() {
  // #ifndef APP-PLUS
  (uni.showNavigationBarLoading as Indicator)(ignore)
  // #endif
}

export function hideBarLoading() {
  // #ifndef APP-PLUS
  (uni.hideNavigationBarLoading as Indicator)(ignore)
  // #endif
}
