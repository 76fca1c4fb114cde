/** Opens the phone's dialer with this number. */
export function dialNumber(phoneNumber: string) {
  // #ifdef APP-PLUS
  // On Android, `makePhoneCall` does nothing if the user has denied the permission for calls.
  if (plus.os.name === 'Android')
    return plus.runtime.openURL(`tel:${encodeURIComponent(phoneNumber)}`)
  // #endif
  uni.makePhoneCall({ phoneNumber, fail: ({ errMsg }) => console.log('The call was not started', errMsg) })
}
