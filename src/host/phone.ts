/** Hands a number to the phone's dialler. */
export function dialNumber(phoneNumber: string) {
  uni.makePhoneCall({ phoneNumber, fail: ({ errMsg }) => console.log('未拨打电话', errMsg) })
}
