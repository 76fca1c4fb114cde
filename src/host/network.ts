/** Returns the network type, which can also be "none" or "unknown". Rejects if the platform can't read it. */
export function getNetworkType() {
  return new Promise<string>((resolve, reject) => {
    // #ifdef H5
    // Without a connection, the framework would return the type of the previous connection.
    if (navigator.onLine === false)
      return resolve('none')
    // #endif
    uni.getNetworkType({ success: ({ networkType }) => resolve(networkType), fail: reject })
  })
}

/** Calls `run` whenever the device is online again. Except in the browser, also when it switches to another network. */
export function onReconnect(run: () => void) {
  // #ifdef H5
  window.addEventListener('online', run)
  // #endif
  // #ifndef H5
  uni.onNetworkStatusChange(({ isConnected }) => isConnected && run())
  // #endif
}
