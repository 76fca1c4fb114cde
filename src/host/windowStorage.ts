let own = undefined as Storage | undefined
// #ifdef H5
// Tests of logic have no browser.
own = globalThis.sessionStorage
// #endif

/** What a window of the browser keeps for itself, also over a reload. Elsewhere the app has one window, and needs none. */
export const windowStorage = own
