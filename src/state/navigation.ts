import { goBackInBrowser } from '@/host/browserHistory'
import { canGoBackInBrowser } from '@/host/route'
import { IsEditBack } from './changes'
import { close as closeDialog, closeOrphanedConfirmation } from './dialog'
import { currentPage, getContext } from './pageStack'
import type { Page } from './pageStack'
import { getPath, homeRoute, tabRoutes } from './routes'
import { getSender, updateViewer } from './sender'
import { getSignInPage, needsSignIn } from './signInGuard'
import { updateToday } from './today'
import { toastService } from './toast'

/** Page and time of the last navigation, to detect double taps. */
let tappedPage: Page | undefined
let tappedAt = 0

/** Wraps `open` to ignore the second tap of a double tap. Taps on the newly opened page work immediately. */
function ignoreDoubleTap<A extends unknown[]>(open: (...args: A) => void) {
  return (...args: A) => {
    const page = getContext()
    if (page === tappedPage && Math.abs(Date.now() - tappedAt) < 500)
      return
    tappedPage = page
    tappedAt = Date.now()
    open(...args)
  }
}

export const navigateTo = ignoreDoubleTap((options: UniApp.NavigateToOptions, then?: (result: unknown) => void) => {
  if (needsSignIn()) {
    uni.navigateTo({
      url: getSignInPage(),
      success: ({ eventChannel }) => eventChannel.emit('toUrl', { url: options.url }),
    })
    return
  }
  const url = String(options.url)
  const success = (result: any) => {
    options.success?.(result)
    then?.(result)
  }
  if (tabRoutes.includes(getPath(url)))
    uni.switchTab({ url: getPath(url), success })
  else
    uni.navigateTo({ ...options, success })
})

export const redirectTo = ignoreDoubleTap((options: UniApp.RedirectToOptions) => {
  const url = String(options.url)
  if (needsSignIn())
    uni.redirectTo({ url: getSignInPage() })
  else if (tabRoutes.includes(url))
    uni.switchTab({ url })
  else
    uni.redirectTo(options)
})

/**
 * Closes all pages and opens another one. WeChat rejects this in the background, for example if the user reads a chat
 * during the sign-in. Then it is repeated until the app is shown, unless another page has opened.
 */
export function reLaunch(options: UniApp.ReLaunchOptions) {
  const page = getContext()
  uni.reLaunch({
    ...options,
    fail({ errMsg }) {
      if (errMsg.includes('in background'))
        setTimeout(() => page === getContext() && reLaunch(options), 500)
    },
  })
}

/** Opens the page of a push notification. */
export const appPushredirectTo = ignoreDoubleTap((url: string) => {
  if (needsSignIn())
    uni.redirectTo({ url: '/pages/Login' })
  else if (tabRoutes.includes(url))
    uni.switchTab({ url })
  else
    uni.redirectTo({ url })
})

/** Page that is being closed, so that a second tap doesn't close the page below it too. */
let closingPage: Page | undefined

/** Whether the current page is being closed. Further taps must not load or send anything then. */
export const isClosing = () => closingPage !== undefined && closingPage === getContext()

/**
 * Whether there is no page to go back to: customers who have opened a page by QR code can't use the home page, which
 * is for staff.
 */
export const hasNoWayBack = () => getCurrentPages().length === 1 && getSender().isCustomer && !canGoBackInBrowser()

/**
 * Goes back by `delta` pages. If there is no previous page, opens the home page for staff, and goes back in the browser
 * for customers.
 */
export function goBack(delta = 1) {
  if (isClosing() || hasNoWayBack())
    return
  closingPage = getContext()
  tappedPage = undefined
  const fail = () => { closingPage = undefined }
  if (getCurrentPages().length > 1)
    uni.navigateBack({ delta, fail })
  else if (getSender().isCustomer)
    goBackInBrowser()
  else
    uni.reLaunch({ url: homeRoute, fail })
}

/**
 * Makes the back button in the title bar of the browser build call `goBack` if there is no previous page, for example
 * after a reload. By default, the framework opens the home page, which customers can't use.
 */
export function handleTitleBarBack() {
  uni.addInterceptor('reLaunch', {
    invoke({ url }: { url: string }) {
      if (url !== '/')
        return
      goBack()
      return false
    },
  })
}

/**
 * Called when any page is shown. `closingPage` is reset even for the same page, because the browser can navigate
 * forward to it again.
 */
export function handlePageShow() {
  closingPage = undefined
  currentPage.value = getContext()
  updateViewer()
  updateToday()
  closeOrphanedConfirmation()
  pageShowListeners.splice(0).forEach(resolve => resolve())
}

const pageShowListeners: (() => void)[] = []

/** Resolves when the next page is shown, or the current one is shown again. */
export const waitForPageShow = () => new Promise<void>((resolve) => { pageShowListeners.push(resolve) })

/**
 * Returns the current page, to close or replace it after a request. Call it before the request is sent. If the user
 * leaves the page in the meantime, which WeChat always allows, no page is closed and the visible one reloads its data.
 */
export function thisPage() {
  const page = getContext()
  const isOnTop = () => page === getContext()
  return {
    isOnTop,
    leave: (delta?: number) => isOnTop() ? goBack(delta) : IsEditBack(),
    replaceWith: async (url: string) => isOnTop() ? uni.redirectTo({ url }) : IsEditBack(),
  }
}

export type ThisPage = ReturnType<typeof thisPage>

/**
 * Replaces `page`, whose record doesn't exist, with the "not found" page. Does nothing if the user has already left it.
 * If `page` is undefined, because the request was sent before the first page opened, replaces the current page.
 */
export function closePage(page: Page | undefined) {
  if (page && page !== getContext())
    return
  toastService.clear()
  closeDialog()
  // Lists may still show the deleted record.
  uni.redirectTo({ url: '/packageSetting/404', success: () => IsEditBack() })
}
