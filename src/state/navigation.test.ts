import { beforeEach, expect, it, vi } from 'vitest'
import { clearStorage, read, write } from '@/host/storage'
import { dialog, dialogState } from './dialog'
import { closePage, goBack, navigateTo } from './navigation'
import { isRoute } from './routes'
import { doLogin, getCurrentPageRoute } from './signInGuard'
import { globalData } from './session'

vi.mock('virtual:routes', () => ({ routes: ['pages/Index', 'pages/My', 'packageCRM/customer/List'] }))

const platform = uni as unknown as Record<string, ReturnType<typeof vi.fn>>

function openPages(...routes: string[]) {
  const pages = routes.map(route => ({ route, options: {} }))
  vi.stubGlobal('getCurrentPages', () => pages)
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.advanceTimersByTime(5000)
  clearStorage()
  for (const api of ['navigateTo', 'switchTab', 'redirectTo', 'showToast'])
    platform[api] = vi.fn()
  Object.assign(globalData, { token: 'x', enterprise_id: 1, environment: '' })
  openPages('pages/Index')
})

const getOpenedPage = () => platform.navigateTo.mock.lastCall?.[0]

it('opens pages and tabs for signed-in users, and ignores double taps', () => {
  write('token', 'x')
  write('enterpriseId', 1)
  navigateTo({ url: '/packageCRM/customer/List?id=1' })
  navigateTo({ url: '/packageCRM/customer/List?id=1' })
  expect(platform.navigateTo).toHaveBeenCalledTimes(1)
  openPages('pages/Index', 'packageCRM/customer/List')
  navigateTo({ url: '/pages/My?from=card' })
  expect(platform.switchTab.mock.lastCall![0].url).toBe('/pages/My')
  vi.setSystemTime(Date.now() - 3_600_000)
  navigateTo({ url: '/pages/My?from=menu' })
  expect(platform.switchTab, 'after the phone\'s clock was set back').toHaveBeenCalledTimes(2)
})

it('closes a page only once, and allows another try if it fails', () => {
  platform.navigateBack = vi.fn()
  const pages = [{ route: 'pages/Index' }, { route: 'packageCRM/customer/List' }, { route: 'packageCRM/customer/Edit' }]
  vi.stubGlobal('getCurrentPages', () => pages)
  goBack()
  goBack()
  expect(platform.navigateBack).toHaveBeenCalledTimes(1)
  platform.navigateBack.mock.lastCall![0].fail()
  goBack()
  expect(platform.navigateBack).toHaveBeenCalledTimes(2)
  pages.pop()
  goBack()
  expect(platform.navigateBack).toHaveBeenCalledTimes(3)
})

it('closes the page of a missing record, unless the user has left it', () => {
  openPages('pages/Index', 'packageCRM/customer/Detail')
  const [home, detail] = getCurrentPages()
  closePage(home)
  expect(platform.redirectTo).not.toHaveBeenCalled()
  for (const [index, page] of [detail, undefined].entries()) {
    closePage(page)
    expect(platform.redirectTo).toHaveBeenNthCalledWith(index + 1, expect.objectContaining({ url: '/packageSetting/404' }))
  }
})

it('opens the sign-in page of the platform with the requested URL if the user isn\'t signed in', () => {
  write('suiteValue', '3')
  expect(getCurrentPageRoute()).toBe('pages/WorkLoginProduce')
  globalData.environment = 'wxwork'
  navigateTo({ url: '/packageCRM/customer/List' })
  expect(getOpenedPage().url).toBe('/pages/WorkLoginProduce')
  const emit = vi.fn()
  getOpenedPage().success({ eventChannel: { emit } })
  expect(emit).toHaveBeenCalledWith('toUrl', { url: '/packageCRM/customer/List' })
})

it('ends the session and closes an open confirmation, unless the sign-in page is already open', () => {
  write('token', 'x')
  for (const above of [[], ['packageSetting/ForgetPassword']]) {
    openPages('pages/Index', 'pages/Login', ...above)
    doLogin()
    expect(read('token')).toBe('x')
  }
  vi.advanceTimersByTime(1100)
  // The sign-in page was the first page. The user has then opened another page from a link.
  openPages('pages/Login', 'packageCRM/customer/List')
  dialog.confirm().catch(() => {})
  doLogin()
  expect([read('token'), globalData.token, globalData.enterprise_id, dialogState.show]).toEqual([undefined, null, 0, false])
  expect(getOpenedPage().url).toBe('/pages/Login?toUrl=')
})

it('uses the sign-in page of the current WeCom suite', () => {
  globalData.environment = 'wxwork'
  write('suiteValue', '3')
  openPages('pages/WorkLoginProduce')
  doLogin()
  expect(getOpenedPage()).toBeUndefined()
  openPages('packageCRM/customer/List')
  doLogin()
  expect(getOpenedPage().url).toBe('/pages/WorkLoginProduce?toUrl=packageCRM/customer/List')
})

it('accepts only routes of this app', () => {
  const routes = {
    '/pages/My?a=1': true,
    '/packageStock/goods/List': false,
    '//evil.example/pages/My': false,
    'https://evil.example': false,
    '/': false,
  }
  for (const [url, isOwn] of Object.entries(routes))
    expect(isRoute(url), url).toBe(isOwn)
})
