import { goToPast } from '@/host/browserBack'
import { hasPast } from '@/host/route'
import { IsEditBack } from './changes'
import { close as closeDialog, closeWithPage } from './dialog'
import { getContext, shownPage } from './pageStack'
import type { Page } from './pageStack'
import { homeRoute, pathOf, tabRoutes } from './routes'
import { followPages, sender } from './sender'
import { needsSignIn, signInPage } from './signInGuard'
import { renewToday } from './today'
import { toastService } from './toast'

/** The page on which the last tap has opened something, and when. */
let tappedPage: Page | undefined
let tappedAt = 0

/** The second tap of a double tap opens nothing; the buttons of the page that the first one has opened work at once. */
function oncePerPage<A extends unknown[]>(open: (...args: A) => void) {
  return (...args: A) => {
    const page = getContext()
    if (page === tappedPage && Math.abs(Date.now() - tappedAt) < 500)
      return
    tappedPage = page
    tappedAt = Date.now()
    open(...args)
  }
}

export const navigateTo = oncePerPage((options: UniApp.NavigateToOptions, then?: (result: unknown) => void) => {
  if (needsSignIn()) {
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
})

export const redirectTo = oncePerPage((options: UniApp.RedirectToOptions) => {
  const url = String(options.url)
  if (needsSignIn())
    uni.redirectTo({ url: signInPage() })
  else if (tabRoutes.includes(url))
    uni.switchTab({ url })
  else
    uni.redirectTo(options)
})

/** Opens the page that a push message names. */
export const appPushredirectTo = oncePerPage((url: string) => {
  if (needsSignIn())
    uni.redirectTo({ url: '/pages/Login' })
  else if (tabRoutes.includes(url))
    uni.switchTab({ url })
  else
    uni.redirectTo({ url })
})

/** The page that is closing already: a second tap on it must not close the one below, too. */
let closing: Page | undefined

/** Whether the page on top is about to go: its buttons do nothing any more. */
export const isClosing = () => closing !== undefined && closing === getContext()

/** The home page is for staff: a customer who came by a code has nowhere to go back to. */
export const isStuck = () => getCurrentPages().length === 1 && sender().isCustomer && !hasPast()

/** Back by `delta` pages, or home when there is nothing below. */
export function goBack(delta = 1) {
  if (isClosing() || isStuck())
    return
  closing = getContext()
  tappedPage = undefined
  const fail = () => { closing = undefined }
  if (getCurrentPages().length > 1)
    uni.navigateBack({ delta, fail })
  else if (sender().isCustomer)
    goToPast()
  else
    uni.reLaunch({ url: homeRoute, fail })
}

/** The browser build's own title bar leads home from a page that stands alone, as after a reload: a customer has none. */
export function leadTitleBarBack() {
  uni.addInterceptor('reLaunch', {
    invoke({ url }: { url: string }) {
      if (url !== '/')
        return
      goBack()
      return false
    },
  })
}

/** A page shows: what was closing is gone. It may even be this one, to which a browser can go forward again. */
export function arrive() {
  closing = undefined
  shownPage.value = getContext()
  followPages()
  renewToday()
  closeWithPage()
  awaiting.splice(0).forEach(tell => tell())
}

const awaiting: (() => void)[] = []

/** Resolves when the next page shows, or the one on top once more. */
export const nextArrival = () => new Promise<void>((resolve) => { awaiting.push(resolve) })

/**
 * Taken at a tap: the page on which somebody has tapped closes itself once what it sends has arrived. No page ever closes
 * another one: where the person has left it meanwhile, as WeChat always lets them, the one that they see looks again.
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
 * The record that a page shows does not exist. Whoever has gone on meanwhile stays where they are. What the app asks at
 * its start, before there is a page, is for the first one.
 */
export function closePage(page: Page | undefined) {
  if (page && page !== getContext())
    return
  toastService.clear()
  closeDialog()
  // The lists below may still offer it.
  uni.redirectTo({ url: '/packageSetting/404', success: () => IsEditBack() })
}
