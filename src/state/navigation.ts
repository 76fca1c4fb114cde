import { routes } from 'virtual:routes'
import { Enums } from '@/enums'
import { siteInfo } from '@/siteInfo'
import { read, remove } from '@/utils/storage'
import { throttle } from '@/utils/timing'
import { close as closeDialog } from './dialog'
import { showFormError } from './messages'
import { globalData } from './session'

export const homeRoute = '/pages/Index'
export const tabRoutes = [homeRoute, '/pages/MessagesCategory', '/pages/My']
export const getTabBarLinks = () => tabRoutes

interface Page {
  route?: string
  options?: Record<string, string>
  $page?: { options?: Record<string, string> }
}

/** The page on top of the page stack. */
export const getContext = () => getCurrentPages().slice(-1)[0] as Page | undefined
export const currentRoute = () => getContext()?.route ?? ''
export const currentOptions = () => getContext()?.options ?? getContext()?.$page?.options ?? {}

const suiteRoutes: Record<number, string> = {
  [Enums.WORK_SUITE_ID.AFTER_SALE.v]: 'pages/WorkLoginAfterSale',
  [Enums.WORK_SUITE_ID.PRODUCE.v]: 'pages/WorkLoginProduce',
  [Enums.WORK_SUITE_ID.MAINTENANCE.v]: 'pages/WorkLoginMaintenance',
  [Enums.WORK_SUITE_ID.TEST.v]: 'pages/WorkLoginTest',
}

/** The WeCom sign-in page of the suite from which the app was opened. */
export const getCurrentPageRoute = () => suiteRoutes[Number(read('suiteValue'))] ?? 'pages/WorkLogin'

const signInPage = () => globalData.environment ? `/${globalData.pageRoute || getCurrentPageRoute()}` : '/pages/Login'
const isSignedIn = () => Boolean(read('token') && read('enterpriseId'))
const pathOf = (url: string) => url.split('?')[0]

/** Whether an address, such as one that came with a link, leads to a page of this app. */
export const isRoute = (url: string) => /^\/[^/]/.test(url) && routes.includes(pathOf(url).slice(1))

export const navigateTo = throttle((options: UniApp.NavigateToOptions, then?: (result: unknown) => void) => {
  if (!isSignedIn()) {
    uni.navigateTo({
      url: signInPage(),
      success: ({ eventChannel }) => eventChannel.emit('toUrl', { url: options.url }),
    })
    return
  }
  const url = String(options.url)
  const success = (result: any) => {
    options.success?.(result)
    then?.(result)
  }
  if (tabRoutes.includes(pathOf(url)))
    uni.switchTab({ url: pathOf(url), success })
  else
    uni.navigateTo({ ...options, success })
}, 500)

export const redirectTo = throttle((options: UniApp.RedirectToOptions) => {
  const url = String(options.url)
  if (!isSignedIn())
    uni.redirectTo({ url: signInPage() })
  else if (tabRoutes.includes(url))
    uni.switchTab({ url })
  else
    uni.redirectTo(options)
}, 500)

/** Opens the page that a push message names. */
export const appPushredirectTo = throttle((url: string) => {
  if (!isSignedIn())
    uni.redirectTo({ url: '/pages/Login' })
  else if (tabRoutes.includes(url))
    uni.switchTab({ url })
  else
    uni.redirectTo({ url })
}, 500)

/** The page that is closing already: a second tap on it must not close the one below, too. */
let closing: Page | undefined

/** Back by `delta` pages, or home when there is nothing below. */
export function goBack(delta = 1) {
  const page = getContext()
  if (page && page === closing)
    return
  closing = page
  if (getCurrentPages().length > 1)
    uni.navigateBack({ delta, fail: () => { closing = undefined } })
  else
    uni.reLaunch({ url: homeRoute })
}

export const closePageNext = () => goBack()

/** The record that the page on top shows does not exist. */
export function closePage() {
  uni.hideLoading()
  closeDialog()
  uni.redirectTo({ url: '/packageSetting/404' })
}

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
  if (isWeCom) {
    uni.navigateTo({
      url: `/${globalData.pageRoute}?toUrl=${target}`,
      success: ({ eventChannel }) => eventChannel.emit('toUrlOptions', { toUrlOptions: options }),
    })
  }
  else if (!environment) {
    // A mini program refuses an eleventh page.
    uni.navigateTo({ url: '/pages/Login?toUrl=', fail: checkToken })
  }
}, 1000)

/** True for a signed-in user; anybody else is taken to the sign-in page. */
export function checkToken() {
  if (globalData.token)
    return true
  uni.reLaunch({
    url: globalData.environment ? `/${getCurrentPageRoute()}` : '/pages/Login',
    fail: ({ errMsg }) => console.log('登录页已在打开', errMsg),
  })
  return false
}

export const notPartOfApp = `/packageSetting/404?msg=${encodeURIComponent('此功能不在本应用中，请在电脑端或其他应用中使用')}`

/** Pages that other products of the house have are named in menus and messages, but are not part of this app. */
export function explainUnknownRoutes() {
  const invoke = (options: { url?: string | unknown }) => {
    const url = String(options.url)
    if (url.startsWith('/') && !isRoute(url) && pathOf(url) !== '/')
      options.url = notPartOfApp
  }
  for (const api of ['navigateTo', 'redirectTo', 'reLaunch'])
    uni.addInterceptor(api, { invoke })
}

/** Whether a scanned text is a code of this system; says so when it is not. */
export function confirmScanCode(text: string, roots = [siteInfo.qrRoot, siteInfo.oldQrRoot]) {
  const host = /^\w+:\/\/([^/?#]+)/.exec(text)?.[1]
  if (roots.some(root => root && (host ? `.${host}`.endsWith(`.${root}`) : text.includes(root))))
    return true
  showFormError('二维码错误')
  return false
}

export function getQrRoot(secure = true) {
  const scheme = secure ? 'https://' : 'http://'
  return siteInfo.qrRoot.startsWith(scheme) ? siteInfo.qrRoot : scheme + siteInfo.qrRoot
}
