import { expect, it } from 'vitest'
import { startWeChat, waitUntil } from './wechat'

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
  Object.entries({ token: 'stored', isWechat: true, enterpriseId: enterprise_id, user: { id } }).forEach(([key, value]) => wx.setStorageSync(key, value))

  phone.open('/pages/Index')
  await waitUntil(() => expect(phone.text).toContain('客户管理'))

  store.session = []
  phone.open(`/packageCRM/customer/Detail?id=${store.customer[0].id}`)
  await waitUntil(() => expect(phone.backend.calls.map(({ path }) => path)).toContain('/customer/detail'))
  respond()
  await waitUntil(() => expect(phone.text).toContain(store.customer[0].name))
  expect(store.session.map(({ token }) => token)).toEqual([wx.getStorageSync('token')])
})
