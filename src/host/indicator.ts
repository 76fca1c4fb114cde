/** The small indicator in the framework's title bar; pages that draw their own bar have none, which is no failure. */
type Indicator = (options: { fail: () => void }) => void
const ignore = { fail: () => {} }

export const showBarLoading = () => (uni.showNavigationBarLoading as Indicator)(ignore)
export const hideBarLoading = () => (uni.hideNavigationBarLoading as Indicator)(ignore)
