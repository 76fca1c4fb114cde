import { Explained } from '@/utils/explained'
import { within } from '@/utils/timing'
import { target } from './system'

/** Sign-in by the host around the app. Where a host does not offer it, the promise rejects and the control is hidden. */
export const offersWechat = () => target !== 'h5'

/** WeChat does not always answer: on phones, whoever comes back from it by the task list has asked in vain. */
export const wechatCode = () => within(60_000, askWechat())

function askWechat() {
  return new Promise<string>((resolve, reject) => {
    // #ifdef MP-WEIXIN || APP-PLUS
    uni.login({
      provider: 'weixin',
      // Phones would otherwise redeem the code themselves, for which the app would have to carry a secret.
      onlyAuthorize: true,
      success: ({ code }) => resolve(code),
      fail: ({ errMsg }) => {
        console.log('未能微信登录', errMsg)
        reject(new Explained('微信登录未完成，请重试'))
      },
    })
    // #endif
    // #ifdef H5
    reject(new Error('WeChat sign-in is not offered here'))
    // #endif
  })
}

/** WeCom hands out a code for one of its application suites. */
export function wecomCode(suiteId = '') {
  return new Promise<string>((resolve, reject) => {
    // #ifdef MP-WEIXIN
    const { qy } = wx as { qy?: { login: (options: object) => void } }
    if (qy)
      return qy.login({ suiteId, success: (answer: { code?: string }) => answer.code ? resolve(answer.code) : reject(answer), fail: reject })
    // #endif
    reject(new Error(`WeCom sign-in is not offered here ${suiteId}`))
  })
}

/** Only inside WeChat or WeCom is their sign-in at hand; on phones it opens another app. */
export const runsInWechat = () => target === 'mp-weixin'

/** Asks the user for their profile; it only resolves with their consent. */
export function userProfile(desc: string) {
  return new Promise<{ nickname: string, avatar: string }>((resolve, reject) => {
    // #ifdef MP-WEIXIN
    uni.getUserProfile({ desc, success: ({ userInfo }) => resolve({ nickname: userInfo.nickName, avatar: userInfo.avatarUrl }), fail: reject })
    // #endif
    // #ifndef MP-WEIXIN
    void desc
    resolve({ nickname: '', avatar: '' })
    void reject
    // #endif
  })
}

/** Whether a customer without an account can be known. In the browser only the local backend knows one. */
export const knowsCustomers = () => target !== 'h5' || import.meta.env.MODE !== 'production'

/** The code by which a customer without an account is known. */
export function customerCode() {
  // #ifdef H5
  if (knowsCustomers())
    return Promise.resolve('demonstration')
  // #endif
  return wechatCode()
}

export function openMiniProgram(appId: string, path: string) {
  // #ifdef MP-WEIXIN
  uni.navigateToMiniProgram({ appId, path, fail: ({ errMsg }) => console.log('未能打开小程序', errMsg) })
  // #endif
  // #ifndef MP-WEIXIN
  console.log('未能打开小程序', appId, path)
  // #endif
}

/** Only the mini program can vouch for a phone number. */
export const offersPhoneNumber = () => target === 'mp-weixin'

/** Leaves the app where the host lets a program do that. */
export function leaveApp() {
  // #ifdef MP-WEIXIN
  wx.exitMiniProgram()
  // #endif
}
