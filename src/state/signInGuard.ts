import { Enums } from '@/enums'
import { read, remove } from '@/utils/storage'
import { throttle } from '@/utils/timing'
import { close as closeDialog } from './dialog'
import { currentOptions, currentRoute } from './pageStack'
import { sender } from './sender'
import { globalData } from './session'

const suiteRoutes: Record<number, string> = {
  [Enums.WORK_SUITE_ID.AFTER_SALE.v]: 'pages/WorkLoginAfterSale',
  [Enums.WORK_SUITE_ID.PRODUCE.v]: 'pages/WorkLoginProduce',
  [Enums.WORK_SUITE_ID.MAINTENANCE.v]: 'pages/WorkLoginMaintenance',
  [Enums.WORK_SUITE_ID.TEST.v]: 'pages/WorkLoginTest',
}

export const signInRoutes = /^pages\/(Work)?Login/

/** The WeCom sign-in page of the suite from which the app was opened. */
export const getCurrentPageRoute = () => suiteRoutes[Number(read('suiteValue'))] ?? 'pages/WorkLogin'

export const signInPage = () => globalData.environment ? `/${globalData.pageRoute || getCurrentPageRoute()}` : '/pages/Login'

/** Customers have no account: the pages that theirs open are for them as well. */
export const needsSignIn = () => !sender().isCustomer && !(read('token') && read('enterpriseId'))

/** Ends the sign-in and opens the sign-in page, unless it is up already. */
export const doLogin = throttle(() => {
  const { environment } = globalData
  const isWeCom = environment === 'wxwork'
  const target = currentRoute()
  const options = currentOptions()
  uni.hideLoading()
  if (isWeCom ? target === globalData.pageRoute : !environment && target === 'pages/Login')
    return
  closeDialog()
  globalData.token = null
  globalData.enterprise_id = 0
  remove('token')
  // A mini program refuses an eleventh page.
  const fail = checkToken
  if (isWeCom) {
    uni.navigateTo({
      url: `/${globalData.pageRoute}?toUrl=${target}`,
      success: ({ eventChannel }) => eventChannel.emit('toUrlOptions', { toUrlOptions: options }),
      fail,
    })
  }
  else if (!environment) {
    uni.navigateTo({ url: '/pages/Login?toUrl=', fail })
  }
}, 1000)

/** True for a signed-in user; anybody else is taken to the sign-in page. */
export function checkToken() {
  if (globalData.token)
    return true
  uni.reLaunch({
    url: signInPage(),
    fail: ({ errMsg }) => console.log('登录页已在打开', errMsg),
  })
  return false
}
