import { Enums } from '@/enums'
import { read, remove } from '@/host/storage'
import { closeQuestion } from './dialog'
import { currentRoute } from './pageStack'
import type { Page } from './pageStack'
import { sender } from './sender'
import { globalData } from './session'
import { toastService } from './toast'

const suiteRoutes: Record<number, string> = {
  [Enums.WORK_SUITE_ID.AFTER_SALE.v]: 'pages/WorkLoginAfterSale',
  [Enums.WORK_SUITE_ID.PRODUCE.v]: 'pages/WorkLoginProduce',
  [Enums.WORK_SUITE_ID.MAINTENANCE.v]: 'pages/WorkLoginMaintenance',
  [Enums.WORK_SUITE_ID.TEST.v]: 'pages/WorkLoginTest',
}

export const signInRoutes = /^pages\/(Work)?Login/
/** Where they lead: registration, a forgotten password, the agreements. */
const besideSignIn = /^packageSetting\/(?:Register|ForgetPassword|Helper)$/

/** The pages on top that serve a sign-in; none while nobody is about to sign in. */
export function signInPages() {
  const open = [...getCurrentPages() as Page[]].reverse()
  const below = open.findIndex(({ route = '' }) => !signInRoutes.test(route) && !besideSignIn.test(route))
  const own = below < 0 ? open : open.slice(0, below)
  return own.some(({ route = '' }) => signInRoutes.test(route)) ? own : []
}

/** The WeCom sign-in page of the suite from which the app was opened. */
export const getCurrentPageRoute = () => suiteRoutes[Number(read('suiteValue'))] ?? 'pages/WorkLogin'

export const signInPage = () => globalData.environment ? `/${getCurrentPageRoute()}` : '/pages/Login'

/** Customers have no account: the pages that theirs open are for them as well. */
export const needsSignIn = () => !sender().isCustomer && !(read('token') && read('enterpriseId'))

/**
 * Whether an answer may end the sign-in: not when the token it refuses was replaced meanwhile,
 * and never while a customer is looking.
 */
export const mayEndSignIn = (token: unknown) => !sender().isCustomer && (!globalData.token || token === globalData.token)

/** Who was refused for want of a sign-in and waits for the person to come back from it. */
let waiting: ((isBack: boolean) => void)[] = []

/** The moment that an opened sign-in page takes until it is on top. */
let opening: ReturnType<typeof setTimeout> | undefined

function opened() {
  opening = undefined
  // Where the person was faster, another page is on top now.
  if (waiting.length && !globalData.token)
    doLogin()
}

/** Ends the sign-in and opens the sign-in page, unless it is open already. */
export function doLogin() {
  const { environment } = globalData
  const isWeCom = environment === 'wxwork'
  const target = currentRoute()
  toastService.clear()
  if (opening || signInPages().length)
    return
  opening = setTimeout(opened, 1000)
  closeQuestion()
  globalData.token = null
  globalData.enterprise_id = 0
  remove('token')
  // A mini program refuses an eleventh page.
  const fail = checkToken
  if (isWeCom)
    uni.navigateTo({ url: `${signInPage()}?toUrl=${target}`, fail })
  else if (!environment)
    uni.navigateTo({ url: '/pages/Login?toUrl=', fail })
}

/**
 * For what was refused because the sign-in by `token` has ended: asks for a new one, unless there is one by now.
 * Resolves with whether to try again: the person has signed in, and `page`, from which that was wanted, is still there.
 */
export async function signedInAgain(token: unknown, page?: Page) {
  if (signInRoutes.test(page?.route ?? ''))
    return false
  const isRenewed = globalData.token && token !== globalData.token
  const isBack = isRenewed || await new Promise<boolean>((resolve) => {
    waiting.push(resolve)
    doLogin()
  })
  return Boolean(isBack) && (!page || (getCurrentPages() as Page[]).includes(page))
}

/** A sign-in page has closed, and those below it are back; or they are gone as well. */
export function signInClosed(isBack = Boolean(globalData.token)) {
  clearTimeout(opening)
  opening = undefined
  const heard = waiting
  waiting = []
  heard.forEach(tell => tell(isBack))
}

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
