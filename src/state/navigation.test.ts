import { beforeEach, expect, it, vi } from 'vitest'
import { clearStorage, read, write } from '@/host/storage'
import { dialog, dialogState } from './dialog'
import { closePage, goBack, navigateTo } from './navigation'
import { isRoute } from './routes'
import { doLogin, getCurrentPageRoute } from './signInGuard'
import { globalData } from './session'

vi.mock('virtual:routes', () => ({ routes: ['pages/Index', 'pages/My', 'packageCRM/customer/List'] }))

const platform = uni as unknown as Record<string, ReturnType<typeof vi.fn>>
function stack(...routes: string[]) {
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
  stack('pages/Index')
})

const opened = () => platform.navigateTo.mock.lastCall?.[0]

it('opens pages for signed-in users, switches to tabs, drops a second tap, but none on the opened page', () => {
  write('token', 'x')
  write('enterpriseId', 1)
  navigateTo({ url: '/packageCRM/customer/List?id=1' })
  navigateTo({ url: '/packageCRM/customer/List?id=1' })
  expect(platform.navigateTo).toHaveBeenCalledTimes(1)
  stack('pages/Index', 'packageCRM/customer/List')
  navigateTo({ url: '/pages/My?from=card' })
  expect(platform.switchTab.mock.lastCall![0].url).toBe('/pages/My')
  vi.setSystemTime(Date.now() - 3_600_000)
  navigateTo({ url: '/pages/My?from=menu' })
  expect(platform.switchTab, 'after the phone has set its clock back').toHaveBeenCalledTimes(2)
})

it('closes a page once, however often that is asked, and again when it has stayed', () => {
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

it('closes the page of a record that does not exist, also the first one, and no other one that has opened meanwhile', () => {
  stack('pages/Index', 'packageCRM/customer/Detail')
  const [home, detail] = getCurrentPages()
  closePage(home)
  expect(platform.redirectTo).not.toHaveBeenCalled()
  for (const [at, page] of [detail, undefined].entries()) {
    closePage(page)
    expect(platform.redirectTo).toHaveBeenNthCalledWith(at + 1, expect.objectContaining({ url: '/packageSetting/404' }))
  }
})

it('takes everybody else to the sign-in page of their host, with the page they asked for', () => {
  write('suiteValue', '3')
  expect(getCurrentPageRoute()).toBe('pages/WorkLoginProduce')
  globalData.environment = 'wxwork'
  navigateTo({ url: '/packageCRM/customer/List' })
  expect(opened().url).toBe('/pages/WorkLoginProduce')
  const emit = vi.fn()
  opened().success({ eventChannel: { emit } })
  expect(emit).toHaveBeenCalledWith('toUrl', { url: '/packageCRM/customer/List' })
})

it('ends a sign-in once, with the question that was open, and never while the sign-in page is open', () => {
  write('token', 'x')
  for (const above of [[], ['packageSetting/ForgetPassword']]) {
    stack('pages/Index', 'pages/Login', ...above)
    doLogin()
    expect(read('token')).toBe('x')
  }
  vi.advanceTimersByTime(1100)
  // A link has led here from a window that began with signing in.
  stack('pages/Login', 'packageCRM/customer/List')
  dialog.confirm().catch(() => {})
  doLogin()
  expect([read('token'), globalData.token, globalData.enterprise_id, dialogState.show]).toEqual([undefined, null, 0, false])
  expect(opened().url).toBe('/pages/Login?toUrl=')
})

it('asks in WeCom on the page of the suite that is open now', () => {
  globalData.environment = 'wxwork'
  write('suiteValue', '3')
  stack('pages/WorkLoginProduce')
  doLogin()
  expect(opened()).toBeUndefined()
  stack('packageCRM/customer/List')
  doLogin()
  expect(opened().url).toBe('/pages/WorkLoginProduce?toUrl=packageCRM/customer/List')
})

it('knows its own routes', () => {
  const routes = { '/pages/My?a=1': true, '/packageStock/goods/List': false, '//evil.example/pages/My': false, 'https://evil.example': false, '/': false }
  for (const [url, own] of Object.entries(routes))
    expect(isRoute(url), url).toBe(own)
})
