import { expect, it } from 'vitest'
import { startWeChat, waitUntil } from './wechat'
import { tap, type } from './simulate'

it('a WeChat user stays signed in after a restart, and an expired session is renewed when WeChat responds', async () => {
  let respond = () => {}
  const phone = await startWeChat({
    getFileSystemManager: () => ({ readdir() {} }),
    login: ({ success }: any) => { respond = () => success({ code: 'code' }) },
  })
  const { store } = phone.backend
  const [{ id, enterprise_id }] = store.user
  store.user[0].openid = 'local-wechat-account'
  store.session.push({ token: 'stored', user_id: id })
  Object.entries({ token: 'stored', isWechat: true, enterpriseId: enterprise_id, user: { id } })
    .forEach(([key, value]) => wx.setStorageSync(key, value))

  phone.open('/pages/Index')
  await waitUntil(() => expect(phone.text).toContain('客户管理'))

  store.session = []
  phone.open(`/packageCRM/customer/Detail?id=${store.customer[0].id}`)
  await waitUntil(() => expect(phone.backend.calls.map(({ path }) => path)).toContain('/customer/detail'))
  respond()
  await waitUntil(() => expect(phone.text).toContain(store.customer[0].name))
  expect(store.session.map(({ token }) => token)).toEqual([wx.getStorageSync('token')])
})

it('a late response to a sign-out doesn\'t interrupt the next sign-in', async () => {
  const phone = await startWeChat({ showToast: ({ complete }: any) => complete?.() })
  phone.signIn()
  const { account, calls, next, store } = phone.backend
  const enter = (...values: string[]) => values.forEach((value, index) => type(phone.top.dom.querySelectorAll('wx-input')[index], value))
  /** Calls `signOut`, then `run`. Resolves when the response to the sign-out has arrived, which is after three seconds. */
  async function runDuringSignOut(signOut: () => void, run: () => Promise<void>) {
    next('/user/logout', { delay: 3000, envelope: { success: true } })
    await waitUntil(signOut)
    await waitUntil(() => expect(calls.at(-1)!.path).toBe('/user/logout'))
    const response = new Promise(resolve => setTimeout(resolve, 3500))
    await run()
    await response
  }

  phone.open('/pages/My')
  await waitUntil(() => tap(phone.top, '重新登录'))
  await runDuringSignOut(() => tap(phone.top, '退出'), async () => {
    store.session = []
    wx.switchTab({ url: '/pages/Index' })
    await waitUntil(() => expect(phone.text).toContain('立即登录'))
    enter(account.mobile, account.password)
    tap(phone.top, '我已阅读并同意')
    await waitUntil(() => expect(phone.top.dom.querySelector('[class*="border-faint"]')).toBeNull())
    tap(phone.top, '立即登录')
    await waitUntil(() => expect(phone.text).toContain('客户管理'))
  })
  expect(phone.text).toContain('客户管理')

  phone.open('/pages/My')
  phone.open('/packageSetting/EditPassword')
  await waitUntil(() => expect(phone.text).toContain('重复密码'))
  enter(account.password, 'new-secret', 'new-secret')
  let signInPage: unknown
  await runDuringSignOut(() => tap(phone.top, '保存'), async () => {
    wx.navigateBack({ delta: 1 })
    await waitUntil(() => expect(phone.text).toContain('立即登录'))
    signInPage = phone.top
  })
  expect(phone.top === signInPage).toBe(true)
})
