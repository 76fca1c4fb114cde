import { expect, it, vi } from 'vitest'
import { startWeChat } from './wechat'

it('signs in to WeCom at every start, because users can only choose files after that', async () => {
  const login = vi.fn()
  const phone = await startWeChat({ qy: { login } })
  phone.signIn()
  phone.open('/pages/Index')
  expect(login).toHaveBeenCalledTimes(1)
})
