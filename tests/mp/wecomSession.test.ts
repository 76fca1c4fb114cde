import { expect, it, vi } from 'vitest'
import { startWeChat, waitUntil } from './wechat'

it('signs in to WeCom at every start, because users can only choose files after that', async () => {
  const login = vi.fn()
  const phone = await startWeChat({ qy: { login } })
  phone.signIn()
  phone.open('/pages/Index')
  expect(login).toHaveBeenCalledTimes(1)
})

it('opens the home page if the user has left WeCom during the sign-in', async () => {
  const phone = await startWeChat({ qy: { login: ({ success }: any) => success({ code: 'code' }) } })
  const { reLaunch } = wx
  wx.reLaunch = vi.fn(({ fail }) => fail({ errMsg: 'reLaunch:fail can not invoke reLaunch in background' }))
  phone.open('/pages/WorkLogin')
  await waitUntil(() => expect(wx.reLaunch).toHaveBeenCalledTimes(2))
  wx.reLaunch = reLaunch
  await waitUntil(() => expect(phone.text).toContain('客户管理'))
})
