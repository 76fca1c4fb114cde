/** Opens the phone's dialer with this number. */
export function dialNumber(phoneNumber: string) {
  uni.makePhoneCall({ phoneNumber, fail: ({ errMsg }) => console.log('The call was not started', errMsg) })
}
