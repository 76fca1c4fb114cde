import type { Page } from '@playwright/test'
import { settingsOf } from '../../backend/records/enterprise'
import { addVoucher, expect, open, tap, test, top } from '../fixtures'

async function addToCart(page: Page, times: number) {
  for (let i = 0; i < times; i++)
    await tap(page, '加入购物车')
}

const cart = (page: Page) => top(page).getByLabel('购物车')
/** Waits until the goods in the cart have loaded, because the cart ignores earlier taps. */
const waitForCart = (page: Page) => expect(cart(page)).toContainText('￥')

/** Waits until the default address has loaded, because orders without an address are rejected. */
const waitForAddress = (page: Page) => expect(top(page).getByText('江苏省')).toBeVisible()

/** Orders the first item, and waits until the payment page has loaded. */
async function placeOrder(page: Page) {
  await tap(page, '商品')
  await tap(page, '立即购买')
  await waitForAddress(page)
  await tap(page, '提交订单')
  await expect(top(page).getByText('支付成功')).toBeVisible()
}

test('a customer adds several items to the cart, submits the order only once, and pays', async ({ page, address, backend }) => {
  await page.goto(`${address}/#/packageGallery/Portal`)
  await tap(page, '商品')
  await addToCart(page, 1)
  await waitForCart(page)
  await cart(page).click()
  await tap(page, '清空')
  await expect(cart(page)).toContainText('还未选购商品')
  await addToCart(page, 3)
  await tap(page, '商城')
  await tap(page, '另一商品')
  await addToCart(page, 1)
  await expect(top(page).getByText('￥35.5')).toBeVisible()

  // Older versions of the app may have stored IDs as strings.
  await page.evaluate(() => { localStorage.cartGoodsList = localStorage.cartGoodsList.replace(/"id":(\d+)/g, '"id":"$1"') })
  // The cart is kept after a reload and a failed request, and all quantities can be changed.
  backend.hold('/mall_goods/shopping_cart', { cut: true })
  await page.reload()
  await expect(cart(page)).toContainText('加载中')
  backend.release()
  await tap(page, '未能加载购物车，点击重试')
  await expect(top(page).getByText('￥35.5')).toBeVisible()
  await open(page, '/packageGallery/Portal')
  await tap(page, '商品')
  await waitForCart(page)
  await cart(page).click()
  await top(page).getByLabel('增加密封圈套装（50 件）').click()
  await expect(top(page).getByText('￥41', { exact: true })).toBeVisible()
  await top(page).getByLabel('减少密封圈套装（50 件）').click()
  await tap(page, '结算')

  await expect(top(page).getByText('￥41.5')).toBeVisible()
  await expect(top(page).getByText('共4件商品')).toBeVisible()
  await waitForAddress(page)
  backend.next('/mall_order/add_order', { delay: 800 })
  await top(page).getByText('提交订单').dblclick()
  await expect(page).toHaveURL(/SendRepairPay/)
  await expect(top(page).getByText('￥41.5')).toBeVisible()
  expect(backend.calls.filter(({ path }) => path === '/mall_order/add_order')).toHaveLength(1)

  await addVoucher(page)
  await tap(page, '支付成功')
  await expect(top(page).getByText('待发货')).toBeVisible()

  await top(page).getByLabel('返回').click()
  await expect(page).not.toHaveURL(/ShoppingOrderDetail|SendRepairPay|OrderPayment/)
  expect(await page.evaluate(() => localStorage.getItem('cartGoodsList'))).toBeNull()
})

test('shows changed items and prices before the order is submitted, and keeps the customer\'s note', async ({ page, address, backend }) => {
  const [oil, seals] = backend.store.mall_goods
  await page.goto(`${address}/#/packageGallery/Portal`)
  await tap(page, '商品')
  await addToCart(page, 2)
  await tap(page, '商城')
  await tap(page, '另一商品')
  await addToCart(page, 1)
  await waitForCart(page)
  await tap(page, '结算')
  await expect(top(page).getByText('￥29.5')).toBeVisible()
  await top(page).locator('input').fill('下午送货')
  await waitForAddress(page)
  backend.next('/mall_goods/shopping_cart', { cut: true })
  await tap(page, '提交订单')
  await expect(page.getByText('您似乎断开了网络连接')).toBeVisible()

  // The shop changes the price of one item, and no longer sells the other one.
  oil.selling_money = '12.50'
  seals.enterprise_id = 2
  await tap(page, '提交订单')
  await expect(page.getByText('商品或价格已更新，请核对后再次提交')).toBeVisible()
  await expect(top(page).getByText('￥29', { exact: true })).toBeVisible()
  await expect(top(page).getByText('共2件商品')).toBeVisible()
  // The item may have changed although its price is the same.
  oil.standard = '翻新'
  await tap(page, '提交订单')
  await expect(top(page).getByText('规格 翻新')).toBeVisible()
  expect(backend.calls.map(({ path }) => path)).not.toContain('/mall_order/add_order')
  // The same price in another format isn't a change.
  oil.selling_money = 12.5
  await tap(page, '提交订单')
  await expect(page).toHaveURL(/SendRepairPay/)
  expect(backend.store.mall_order.at(-1)).toMatchObject({ buyer_remark: '下午送货', goods: [{ id: oil.id, num: 2 }] })

  // If an item is no longer sold, the page keeps showing the reason.
  await page.goto(`${address}/#/packageGallery/Portal`)
  await tap(page, '另一商品')
  await expect(top(page).locator('.list-foot')).toContainText('商品已下架')
})

test('a customer leaves an order unpaid, finds it in the list of orders and cancels it', async ({ page, address }) => {
  await page.goto(`${address}/#/packageGallery/Portal`)
  await placeOrder(page)
  await top(page).getByLabel('返回').click()
  await expect(page.getByText('您还未支付此订单，确定要返回吗?')).toBeVisible()
  await page.getByText('确定', { exact: true }).last().click()
  await expect(top(page).getByText('待支付')).toBeVisible()
  await top(page).getByLabel('返回').click()

  await tap(page, '我的订单')
  await expect(top(page).getByText('待付款(2)')).toBeVisible()
  await top(page).getByText('取消订单').first().click()
  await page.getByText('确定', { exact: true }).last().click()
  await expect(top(page).getByText('已取消(2)')).toBeInViewport()
  await expect(top(page).getByText('待付款(1)')).toBeVisible()

  // After the customer has gone back from a payment, closing an order returns to the list.
  await top(page).getByText(/^待付款/).click()
  await top(page).getByText('去支付').first().click()
  await expect(page).toHaveURL(/SendRepairPay/)
  await page.goBack()
  await top(page).getByText(/^订单编号/).first().click()
  await expect(page).toHaveURL(/ShoppingOrderDetail/)
  await top(page).getByLabel('返回').click()
  await expect(page).toHaveURL(/MyOrderFormList/)
})

test('a customer pays from the order page or after a reload, and can\'t go back to the payment', async ({ page, address, backend }) => {
  const pay = async () => {
    await expect(top(page).getByText('￥12')).toBeVisible()
    await addVoucher(page)
    backend.next('/mall_order/portal_detail', { status: 500 })
    await tap(page, '支付成功')
    // If the order fails to load after the payment, the page offers a retry, so that the customer doesn't pay again.
    await tap(page, '重试')
    await expect(top(page).getByText('待发货')).toBeVisible()
    await page.goBack()
  }
  await page.goto(`${address}/#/packageGallery/Portal`)
  await placeOrder(page)
  await top(page).getByLabel('返回').click()
  await page.getByText('确定', { exact: true }).last().click()
  await tap(page, '去支付')
  await pay()
  await expect(page).toHaveURL(/Portal/)

  // The response to the payment is lost. The app must not warn the customer that the order is unpaid.
  await placeOrder(page)
  await addVoucher(page)
  backend.next('/mall_order/pay_order', { cut: true, isDone: true })
  backend.next('/mall_order/portal_detail', { status: 500 })
  await tap(page, '支付成功')
  await page.getByText('确认', { exact: true }).click()
  await expect(top(page).getByText('加载失败')).toBeVisible()
  await top(page).getByLabel('返回').click()
  await expect(top(page).getByText('待发货')).toBeVisible()
  await page.goBack()

  await placeOrder(page)
  await page.reload()
  await pay()
  await expect(page).toHaveURL(/ShoppingGoodsDetail/)
  expect(backend.calls.filter(({ path }) => path === '/mall_order/pay_order')).toHaveLength(3)
})

test('places an order after the customer has been identified, and doesn\'t warn about a duplicate if that fails', async ({ page, address, backend }) => {
  backend.next('/end_user_address/default', { envelope: { data: backend.store.end_user_address[0] } }, 2)
  await page.addInitScript(() => localStorage.setItem('portal_enterprise', '{"type":"object","data":{"id":1}}'))
  await page.goto(`${address}/#/packageSinglePage/portal/shoppingMall/OrderPayment?id=1`)
  await waitForAddress(page)
  backend.next('/end_user/find_by_wechat_code', { cut: true })
  await tap(page, '提交订单')
  await expect(page.getByText('您似乎断开了网络连接')).toBeVisible()
  await tap(page, '提交订单')
  await expect(page).toHaveURL(/SendRepairPay/)
})

test('keeps the customer and the shop after a reload, even if another tab has opened another shop', async ({ page, address, backend }) => {
  await page.goto(`${address}/#/packageGallery/Portal`)
  await tap(page, '我的订单')
  await expect(top(page).getByText(/^待付款/)).toBeVisible()
  // In the meantime, another tab has opened a customer page and another shop.
  await (await page.context().newPage()).goto(`${address}/#/packageSinglePage/FeedbackByEnterprise?enterpriseId=1`)
  await page.evaluate(() => localStorage.setItem('portal_enterprise', '{"type":"object","data":{"id":2}}'))
  await page.reload()
  await expect(top(page).getByText(/^待付款/)).toBeVisible()
  expect(backend.calls.filter(({ path }) => path.startsWith('/mall_order/')).map(({ params }) => params.enterprise_id)).not.toContain(2)
  await top(page).getByText(/^订单编号/).first().click()
  await expect(top(page).getByText('实付款')).toBeVisible()
  await page.reload()
  await expect(top(page).getByText('实付款')).toBeVisible()
})

test('rejects a payment if the shop in the link isn\'t the shop of the order', async ({ page, address, backend }) => {
  const query = 'end_user_id=55&enterprise_id=2'
  backend.store.mall_order[7].goods.forEach(line => Object.assign(line, { num: '3.0000' }))
  await page.goto(`${address}/#/packageSinglePage/portal/shoppingMall/ShoppingOrderDetail?id=8&${query}`)
  await expect(top(page).getByText('X3', { exact: true })).toHaveCount(2)
  await tap(page, '去支付')
  await expect(page.getByText('链接与订单的商家不一致')).toBeVisible()
  await page.goto('about:blank')
  await page.goto(`${address}/#/packageSinglePage/portal/sendRepair/SendRepairPay?mallOrderId=8&${query}`)
  await expect(page.getByText('链接与订单的商家不一致')).toBeVisible()
  await expect(page.getByText('支付成功')).toHaveCount(0)
})

test('shows the only payment QR code that a shop has, even if the link doesn\'t contain the shop and requests fail', async ({ page, address, backend }) => {
  const settings = '/enterprise_config/get_by_module'
  settingsOf(backend.store, 1).mall_config.offline_pay_wechat = []
  await page.goto(`${address}/#/packageSinglePage/portal/shoppingMall/ShoppingOrderDetail?id=8&end_user_id=55`)
  backend.next(settings, { cut: true })
  await tap(page, '去支付')
  await expect(page.getByText('您似乎断开了网络连接')).toBeVisible()
  backend.next(settings, {})
  backend.next(settings, { cut: true })
  await tap(page, '去支付')
  await tap(page, '收款码加载失败，点击重试')
  await expect(top(page).locator('img[src*="qr/alipay"]')).toBeAttached()
  await tap(page, '微信')
  await expect(top(page).getByText('商家未设置此收款码')).toBeVisible()
})
