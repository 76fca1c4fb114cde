import { ref } from 'vue'
import { UserError } from '@/utils/userError'
import { withTimeout } from '@/utils/timing'
import { getWeCom, platform } from './system'

const hasWechat = ref(platform !== 'h5')
if (platform === 'app') {
  plus.oauth.getServices((services) => {
    hasWechat.value = !services.some(({ id, nativeClient }) => id === 'weixin' && nativeClient === false)
  })
}

/** Whether users can sign in with WeChat. In the phone app, it has to be installed. */
export const supportsWechat = () => hasWechat.value

/**
 * Returns a login code from WeChat. The phone app gets no response if the user returns from WeChat through the app
 * switcher, so there is a timeout.
 */
export const getWechatCode = () => withTimeout(60_000, requestWechatCode())

function requestWechatCode() {
  return new Promise<string>((resolve, reject) => {
    // #ifdef MP-WEIXIN || APP-PLUS
    uni.login({
      provider: 'weixin',
      // Otherwise the phone app would exchange the code itself, for which it would have to contain a secret.
      onlyAuthorize: true,
      success: ({ code }) => resolve(code),
      fail: ({ errMsg }) => {
        console.log('Failed to sign in with WeChat', errMsg)
        reject(new UserError('微信登录未完成，请重试'))
      },
    })
    // #endif
    // #ifdef H5
    reject(new Error('WeChat sign-in is not available here'))
    // #endif
  })
}

/** Returns a login code from WeCom for one of its application suites. */
export function getWecomCode(suiteId = '') {
  return new Promise<string>((resolve, reject) => {
    // #ifdef MP-WEIXIN
    const weCom = getWeCom()
    if (weCom) {
      return weCom.login({
        suiteId,
        success: (result: { code?: string }) => result.code ? resolve(result.code) : reject(result),
        fail: reject,
      })
    }
    // #endif
    reject(new Error(`WeCom sign-in is not available here ${suiteId}`))
  })
}

/** Whether this is the mini program, which can sign in with WeChat without opening another app. */
export const runsInWechat = () => platform === 'mp-weixin'

/**
 * Asks the user for their WeChat profile. Rejects if they decline. If it isn't available, it is empty: on other
 * platforms, and in WeChat if the user hasn't just tapped. On iPhones, any `await` ends the tap.
 */
export function requestUserProfile(desc: string) {
  const emptyProfile = { nickname: '', avatar: '' }
  return new Promise<typeof emptyProfile>((resolve, reject) => {
    // #ifdef MP-WEIXIN
    uni.getUserProfile({
      desc,
      success: ({ userInfo }) => resolve({ nickname: userInfo.nickName, avatar: userInfo.avatarUrl }),
      fail: (reason: { errMsg?: string }) => /auth den|cancel/i.test(reason.errMsg ?? '') ? reject(reason) : resolve(emptyProfile),
    })
    // #endif
    // #ifndef MP-WEIXIN
    resolve(emptyProfile)
    // #endif
  })
}

/** Whether the app can identify customers without an account. In the browser, only the local backend supports that. */
export const canIdentifyCustomers = () => platform !== 'h5' || import.meta.env.MODE !== 'production'

/** Returns a login code that identifies a customer without an account. */
export function getCustomerCode() {
  // #ifdef H5
  if (canIdentifyCustomers())
    return Promise.resolve('demonstration')
  // #endif
  return getWechatCode()
}

export function openMiniProgram(appId: string, path: string) {
  // #ifdef MP-WEIXIN
  uni.navigateToMiniProgram({ appId, path, fail: ({ errMsg }) => console.log('Failed to open the mini program', errMsg) })
  // #endif
  // #ifndef MP-WEIXIN
  console.log('Failed to open the mini program', appId, path)
  // #endif
}

/** Whether the platform can provide a verified phone number. */
export const providesPhoneNumber = () => platform === 'mp-weixin'

/** Closes the app. Only the mini program can do that. */
export function closeApp() {
  // #ifdef MP-WEIXIN
  wx.exitMiniProgram()
  // #endif
}
