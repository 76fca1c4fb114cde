/** "none" without a connection; rejects when the device cannot tell. */
export function networkType() {
  return new Promise<string>((resolve, reject) => {
    // #ifdef H5
    // The framework's own answer names the speed of the last connection.
    if (navigator.onLine === false)
      return resolve('none')
    // #endif
    uni.getNetworkType({ success: ({ networkType }) => resolve(networkType), fail: reject })
  })
}

/** Runs whenever the network has returned. */
export function onReconnect(run: () => void) {
  // #ifdef H5
  window.addEventListener('online', run)
  // #endif
  // #ifndef H5
  uni.onNetworkStatusChange(({ isConnected }) => isConnected && run())
  // #endif
}
