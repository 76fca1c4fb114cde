import { Enums } from '@/enums'
import { isBrowserRoute } from '@/host/route'
import { read, remove } from '@/host/storage'
import { closeConfirmation } from './dialog'
import { currentRoute } from './pageStack'
import type { Page } from './pageStack'
import { getSender } from './sender'
import { globalData } from './session'
import { toastService } from './toast'

const suiteRoutes: Record<number, string> = {
  [Enums.WORK_SUITE_ID.AFTER_SALE.v]: 'pages/WorkLoginAfterSale',
  [Enums.WORK_SUITE_ID.PRODUCE.v]: 'pages/WorkLoginProduce',
  [Enums.WORK_SUITE_ID.MAINTENANCE.v]: 'pages/WorkLoginMaintenance',
  [Enums.WORK_SUITE_ID.TEST.v]: 'pages/WorkLoginTest',
}

export const signInRoutes = /^pages\/(Work)?Login/
/** Pages that the sign-in page links to: registration, forgotten password, agreements. */
const signInHelperRoutes = /^packageSetting\/(?:Register|ForgetPassword|Helper)$/

/** Returns the sign-in page and the pages opened from it, if they are on top of the stack. */
export function getSignInPages() {
  const openPages = [...getCurrentPages() as Page[]].reverse()
  // In the browser, a page that was loading when the sign-in page opened is above it in the page stack.
  const topIndex = isBrowserRoute(signInRoutes) ? openPages.findIndex(({ route = '' }) => signInRoutes.test(route)) : 0
  const belowIndex = openPages.findIndex(({ route = '' }, index) =>
    index >= topIndex && !signInRoutes.test(route) && !signInHelperRoutes.test(route))
  const topPages = belowIndex < 0 ? openPages : openPages.slice(0, belowIndex)
  return topPages.some(({ route = '' }) => signInRoutes.test(route)) ? topPages : []
}

/** Returns the WeCom sign-in page of the suite that the app was opened from. */
export const getCurrentPageRoute = () => suiteRoutes[Number(read('suiteValue'))] ?? 'pages/WorkLogin'

export const getSignInPage = () => globalData.environment ? `/${getCurrentPageRoute()}` : '/pages/Login'

/**
 * Whether the user has to sign in to open a page. Customers have no account, so pages opened from customer pages
 * don't require it.
 */
export const needsSignIn = () => !getSender().isCustomer && !(read('token') && read('enterpriseId'))

/**
 * Whether a rejected token may end the session. Not if it has been replaced since the request was sent, and never on
 * customer pages.
 */
export const canEndSession = (token: unknown) => !getSender().isCustomer && (!globalData.token || token === globalData.token)

/** Resolvers of requests that wait for the user to sign in. */
let signInListeners: ((isReturning: boolean) => void)[] = []

/** Timer that runs while the sign-in page is opening and isn't in the page stack yet. */
let openingTimer: ReturnType<typeof setTimeout> | undefined

function handleOpened() {
  // The browser may still be loading the script of the app's first page or of the sign-in page.
  if (!getCurrentPages().length || (isBrowserRoute(signInRoutes) && !getSignInPages().length)) {
    openingTimer = setTimeout(handleOpened, 1000)
    return
  }
  openingTimer = undefined
  // The user may have left the sign-in page before it was in the page stack.
  if (signInListeners.length && !globalData.token)
    doLogin()
}

/** Ends the session and opens the sign-in page, unless it is already open. */
export function doLogin() {
  const { environment } = globalData
  const isWeCom = environment === 'wxwork'
  const target = currentRoute()
  toastService.clear()
  if (openingTimer || getSignInPages().length)
    return
  openingTimer = setTimeout(handleOpened, 1000)
  closeConfirmation()
  globalData.token = null
  globalData.enterprise_id = 0
  remove('token')
  // Mini programs can't open more than ten pages. `checkToken` closes all of them to open the sign-in page.
  const fail = checkToken
  if (isWeCom)
    uni.navigateTo({ url: `${getSignInPage()}?toUrl=${target}`, fail })
  else if (!environment)
    uni.navigateTo({ url: '/pages/Login?toUrl=', fail })
}

/**
 * Call it when a request was rejected because the session has expired. Opens the sign-in page, unless the token has
 * been replaced since. Resolves with whether to repeat the request: the user has signed in and `page`, which has sent
 * it, is still open.
 */
export async function waitForSignIn(token: unknown, page?: Page) {
  if (signInRoutes.test(page?.route ?? ''))
    return false
  const hasNewToken = globalData.token && token !== globalData.token
  const isReturning = hasNewToken || await new Promise<boolean>((resolve) => {
    signInListeners.push(resolve)
    doLogin()
  })
  return Boolean(isReturning) && (!page || (getCurrentPages() as Page[]).includes(page))
}

/** Call it when a sign-in page closes. `isReturning`: whether the user has signed in and returns to the pages below. */
export function resolveSignIn(isReturning = Boolean(globalData.token)) {
  clearTimeout(openingTimer)
  openingTimer = undefined
  const listeners = signInListeners
  signInListeners = []
  listeners.forEach(resolve => resolve(isReturning))
}

/** Whether the user is signed in. Otherwise opens the sign-in page, unless it is already open. */
export function checkToken() {
  if (globalData.token)
    return true
  if (!getSignInPages().length) {
    uni.reLaunch({
      url: getSignInPage(),
      fail: ({ errMsg }) => console.log('Failed to open the sign-in page', errMsg),
    })
  }
  return false
}
