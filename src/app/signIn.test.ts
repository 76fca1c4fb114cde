import { beforeEach, expect, it, vi } from 'vitest'
import { updateViewer } from '@/state/sender'
import { clearStorage, read, write } from '@/host/storage'
import { startSignIn } from './signIn'

vi.mock('./account', () => ({ refreshSession() {} }))
vi.mock('./timers', () => ({ startSessionTimers() {} }))

/** Signs in from the current page. */
const signInFromPage = () => startSignIn()(session, '/pages/Index', { clear: true })

const platform = { navigateBack: vi.fn(), reLaunch: vi.fn() }
const session = { id: 5, real_name: '陈立峰', enterprise_id: 7, wechat_token: 'new-token' }
const form = 'packageInformation/notice/Edit'
const login = 'pages/Login'

beforeEach(() => {
  clearStorage()
  Object.assign(uni, platform)
  platform.navigateBack.mockReset()
  platform.reLaunch.mockReset()
})

it.each([
  ['returns to the form', [form, login], {}, 1],
  ['returns to the form after the user has canceled a registration', [form, login, login], {}, 2],
  ['returns to the form from a page that the sign-in page has opened', [form, login, 'packageSetting/ForgetPassword'], {}, 2],
  ['returns to the form in WeCom', [form, 'pages/WorkLoginProduce'], {}, 1],
  ['opens a new home page if the session expired there', ['pages/Index', login], {}, 0],
  ['opens a new page if no other was open', [login], {}, 0],
  ['opens a new page if the form belongs to another user', [form, login], { id: 6 }, 0],
  ['opens a new page if the form belongs to another enterprise', [form, login], { enterprise_id: 8 }, 0],
])('%s', (_, routes, changes, delta) => {
  const pages = routes.map(route => ({ route }))
  write('user', { ...session, ...changes })
  write('enterpriseId', { ...session, ...changes }.enterprise_id)
  write('ownFilter', 'kept')
  vi.stubGlobal('getCurrentPages', () => pages.slice(0, 1))
  updateViewer()
  vi.stubGlobal('getCurrentPages', () => pages)
  signInFromPage()
  expect(platform.navigateBack.mock.calls.map(([{ delta }]) => delta)).toEqual(delta ? [delta] : [])
  expect(platform.reLaunch.mock.calls.map(([{ url }]) => url)).toEqual(delta ? [] : ['/pages/Index'])
  expect([read('token'), read('ownFilter')]).toEqual(['new-token', delta ? 'kept' : undefined])
})

it.each([
  ['the form', [form]],
  ['another sign-in page', [form, login]],
  ['a customer page', [form, undefined, 'packageSinglePage/ProductScanDetail']],
])('doesn\'t sign in if the user has left the sign-in page for %s', (_, routes) => {
  const pages = [{ route: form }, { route: login }]
  vi.stubGlobal('getCurrentPages', () => pages)
  const completeSignIn = startSignIn()
  const currentPages = routes.map((route, index) => route ? { route } : pages[index])
  vi.stubGlobal('getCurrentPages', () => currentPages)
  completeSignIn(session, '/pages/Index')
  expect([platform.navigateBack, platform.reLaunch].flatMap(({ mock }) => mock.calls)).toEqual([])
  expect(read('token')).toBeUndefined()
})

it('ignores the response if the user has started to sign in again', () => {
  const pages = [{ route: login }]
  vi.stubGlobal('getCurrentPages', () => pages)
  const [first, second] = [startSignIn(), startSignIn()]
  second(session, '/pages/Index')
  first({ ...session, wechat_token: 'late-token' }, '/pages/Index')
  expect(read('token')).toBe('new-token')
  expect(platform.reLaunch).toHaveBeenCalledTimes(1)
})
