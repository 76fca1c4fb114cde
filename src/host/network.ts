/** "none" without a connection; rejects when the device cannot tell. */
export function networkType() {
  return new Promise<string>((resolve, reject) => {
    // #ifdef H5
    // The framework's own answer names the speed of the last connection.
    if (!navigator.onLine)
      return resolve('none')
    // #endif
    uni.getNetworkType({ success: ({ networkType }) => resolve(networkType), fail: reject })
  })
}
