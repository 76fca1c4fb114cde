import { expect, it, vi } from 'vitest'
import { startWeChat, waitUntil } from './wechat'
import { tap } from './simulate'

async function openPayment(phone: Awaited<ReturnType<typeof startWeChat>>, query = '') {
  phone.open('/packageGallery/Portal')
  phone.open(`/packageSinglePage/portal/shoppingMall/OrderPayment${query}`)
  await waitUntil(() => expect(phone.text).toContain('提交订单'))
  // The simulator doesn't call `ready` on the components of the form, so they load when the page is shown again.
  phone.open('/packageGallery/Portal')
  wx.navigateBack({ delta: 1 })
  await waitUntil(() => expect(phone.text).toMatch(/江苏省.*张伟明/))
}

it('shows whether an order was submitted if the customer has left the page in the meantime', async () => {
  const showToast = vi.fn(({ complete }) => complete?.())
  const phone = await startWeChat({ showToast, getNetworkType: ({ success }: any) => success({ networkType: 'wifi' }) })
  const getOrderCount = () => phone.backend.calls.filter(({ path }) => path === '/mall_order/add_order').length
  await openPayment(phone, '?id=1')
  phone.backend.next('/mall_order/add_order', { delay: 500 })
  tap(phone.top, '提交订单')
  await waitUntil(() => expect(getOrderCount()).toBe(1))
  wx.navigateBack({ delta: 1 })
  const expectToast = (title: string) => waitUntil(() => expect(showToast).toHaveBeenCalledWith(expect.objectContaining({ title })))
  await expectToast('订单已提交')
  expect(phone.text).toContain('客户门户')

  await openPayment(phone, '?id=1')
  phone.backend.next('/mall_goods/shopping_cart', { delay: 300 })
  tap(phone.top, '提交订单')
  await waitUntil(() => expect(phone.text).toContain('提交中...'))
  wx.navigateBack({ delta: 1 })
  await expectToast('页面已关闭，内容未提交')
  expect(getOrderCount()).toBe(1)
})

it('opens the payment of an order from the cart, even if the phone\'s storage is full', async () => {
  const redirectTo = vi.fn()
  const phone = await startWeChat({
    redirectTo,
    showToast: ({ complete }: any) => complete?.(),
    getNetworkType: ({ success }: any) => success({ networkType: 'wifi' }),
  })
  wx.setStorageSync('cartGoodsList', [{ id: 1, number: 2 }, { id: 2, number: 1 }])
  await openPayment(phone)
  const throwStorageFull = () => { throw new Error('setStorageSync:fail exceed storage max size 10Mb') }
  Object.assign(wx, { setStorageSync: throwStorageFull, removeStorageSync: throwStorageFull })
  tap(phone.top, '提交订单')
  await waitUntil(() => expect(redirectTo).toHaveBeenCalledWith(expect.objectContaining({ url: expect.stringContaining('SendRepairPay') })))
})
