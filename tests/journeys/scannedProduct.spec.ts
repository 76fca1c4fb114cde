import { expect, fieldInput, open, scrollToEnd, test, top } from '../fixtures'

const scanUrl = (address: string, page: string, text: string) => `${address}/#/packageSinglePage/${page}?q=${encodeURIComponent(text)}`
const productCode = 'https://qr.example.test/#/s?qr_id=S1000'

test('a customer scans a product, reads its history, and submits a complaint only once', async ({ page, address, backend }) => {
  backend.store.single[0].fieldValueList = []
  backend.store.enterprise[0].permanent_code = 'code'
  // On a small screen, the report button must not cover the tabs.
  await page.setViewportSize({ width: 375, height: 560 })
  // The connection fails before the main script and the styles have loaded. Then the server is busy for a few seconds.
  await page.route('**/assets/*', route => route.abort())
  await page.goto(scanUrl(address, 'ProductScanDetail', productCode))
  await page.route('**/*', route => route.fulfill({ status: 503 }))
  await page.waitForTimeout(5000)
  await page.unrouteAll()
  await expect(page.getByText('苏州澜泽精工装备有限公司')).toBeVisible()
  await expect.poll(() => page.evaluate(() => [...document.styleSheets].every(({ cssRules }) => cssRules.length))).toBe(true)
  await expect(page.getByText(backend.store.single[0].code, { exact: true })).toBeVisible()
  await expect(page.getByText('保内')).toBeVisible()
  await expect(page.getByText('[13800000015]').locator('..'), 'customers can\'t see names from WeCom').toHaveText(/^无/)

  await page.getByText('常见问题').click()
  await top(page).locator('input').fill('主轴')
  await page.keyboard.press('Enter')
  await expect(page.getByText('刀库乱刀的复位方法')).toBeHidden()
  await page.getByText('主轴异响排查步骤').click()
  await expect(top(page).getByText('先确认异响出现的转速区间')).toBeVisible()
  await page.goBack()

  await page.getByText('维修记录').click()
  await expect(page.getByText('FK000038')).toBeVisible()
  await scrollToEnd(page)
  // This request has the same ID as an order in the list. Both have to appear.
  await expect(page.getByText('FK000009')).toBeAttached()
  backend.next('/feedback/progress', { envelope: { success: true, data: { feedback: { code: 'FK000009' } } } })
  await page.getByText('XG000009').click()
  await expect(top(page).getByText('没有找到工单')).toBeVisible()
  await top(page).getByText('重试').click()
  await expect(top(page).getByText('主轴高速时异响')).toBeVisible()
  await page.goBack()

  await page.getByText('常见问题', { exact: true }).click()
  await expect(top(page).locator('input')).toHaveValue('主轴')
  await expect(page.getByText('刀库乱刀的复位方法')).toBeHidden()

  await page.getByText('产品信息').click()
  await page.getByText('产品投诉').click()
  // Phones reload tabs that were in the background. The form then has no data.
  await page.reload()
  await expect(page.getByText('此页面的内容已失效，请重新打开')).toBeVisible()
  await page.getByText('产品投诉').click()
  await top(page).getByText('提交').click()
  await expect(page.getByText('请填写投诉内容')).toBeVisible()
  await fieldInput(page, '投诉内容').fill('约好的时间没有人来')
  backend.next('/customer_complaints/add_customer_complaints', { delay: 1500 })
  await top(page).getByText('提交').click()
  await top(page).getByText('提交', { exact: true }).click({ force: true })
  await expect(page.getByText('提交成功')).toBeVisible()
  expect(backend.store.customer_complaints.filter(({ content }) => content === '约好的时间没有人来')).toHaveLength(1)
  expect(backend.calls.filter(({ params }) => params.token)).toEqual([])
})

test('sends no requests for QR codes of other websites or without parameters, and reports unknown traceability codes', async ({ page, address, backend }) => {
  for (const [text, reason] of [
    ['https://evil.test/?x=qr.example.test&qr_id=1', '二维码错误'],
    ['https://qr.example.test/#/s?id=1', '二维码参数错误'],
  ]) {
    await page.goto('about:blank')
    await page.goto(scanUrl(address, 'ProductScanDetail', text))
    await expect(page.getByText(reason)).toBeVisible()
  }
  expect(backend.calls.filter(({ path }) => path.startsWith('/single'))).toEqual([])

  await page.goto('about:blank')
  await page.goto(`${address}/#/packageSinglePage/ProductScanTraceability?code=ZS0&enterprise_id=1`)
  await expect(page.getByText('未找到溯源码信息')).toBeVisible()
  await expect(page.getByText('加载中')).toHaveCount(0)
})

test('the report button loads the enterprise first, opens the standard form if that fails, and ignores a double tap', async ({ page, address, backend }) => {
  backend.store.enterprise[1].enable_new_work_order = 2
  backend.next('/enterprise/not_login_detail', { status: 500 })
  await page.goto(scanUrl(address, 'ProductScanDetail', 'https://qr.example.test/#/s?qr_id=S2001'))
  const button = page.locator('uni-movable-view').getByText('报修')
  await expect(button).toBeVisible()
  await expect.poll(() => backend.calls.filter(({ path }) => path === '/enterprise/not_login_detail').length).toBe(1)
  backend.next('/enterprise/not_login_detail', { delay: 500 })
  await button.dblclick({ force: true })
  await expect(top(page).getByText('故障描述')).toBeVisible()
  await page.waitForTimeout(500)
  await page.goBack()
  await expect(page).toHaveURL(/ProductScanDetail/)

  await page.goto('about:blank')
  backend.next('/enterprise/not_login_detail', { status: 500 }, 2)
  await page.goto(scanUrl(address, 'ProductScanDetail', productCode))
  await button.click()
  await expect(top(page).getByText('故障描述')).toBeVisible()
})

test('back navigation closes an image on the first page, and later pages', async ({ page, context, address }) => {
  // In a new window, there is no history entry before the first page.
  await page.goto(address)
  const [newWindow] = await Promise.all([
    context.waitForEvent('page'),
    page.evaluate(url => void window.open(url), scanUrl(address, 'ProductScanDetail', productCode)),
  ])
  const goBack = () => newWindow.evaluate(() => history.back())
  await newWindow.locator('uni-swiper uni-image').first().click()
  const image = newWindow.locator('#u-a-p img')
  await expect(image).toBeVisible()
  await goBack()
  await expect(image).toBeHidden()
  await goBack()
  await newWindow.getByText('产品投诉').click()
  await expect(top(newWindow).getByText('投诉内容')).toBeVisible()
  await goBack()
  await expect(top(newWindow).getByText('保内')).toBeVisible()
})

test('staff keep their session and the terms of their enterprise after opening a customer page', async ({ signedIn: page, address, backend }) => {
  const token = backend.store.session[0].token
  await page.goto(scanUrl(address, 'ProductScanDetail', 'https://qr.example.test/#/s?qr_id=S2001'))
  await page.reload()
  await expect(page.getByText('东莞启衡自动化设备有限公司')).toBeVisible()
  await page.getByText('产品投诉').click()
  await expect(page.getByText('会员')).toBeVisible()
  expect(backend.calls.filter(({ path, params }) => path.startsWith('/single') && params.token)).toEqual([])
  await page.goto(`${address}/#/packageCRM/customer/List`)
  await page.reload()
  await expect(page.getByText('我的客户')).toBeVisible()
  await expect(page.getByText(/有限公司/).first()).toBeVisible()
  expect(backend.calls.findLast(({ path }) => path === '/customer/list')!.params.token).toBe(token)

  // Without a reload, the customer page must not affect staff pages below or above it either.
  const customerPageRoute = scanUrl('', 'ProductScanDetail', 'https://qr.example.test/#/s?qr_id=S2001').slice(2)
  backend.hold('/single/mini_single_feedback_data')
  await open(page, customerPageRoute)
  await expect(page.locator('uni-page:visible')).toContainText('加载中')
  await page.goBack()
  backend.release()
  await page.waitForTimeout(800)
  await expect(top(page).getByText('我的客户')).toBeVisible()

  await open(page, customerPageRoute)
  await expect(top(page).getByText('东莞启衡自动化设备有限公司')).toBeVisible()
  await open(page, '/packageCRM/contract/List')
  await expect.poll(() => backend.calls.find(({ path }) => path === '/customer_contract/list_by_filter_view')?.params.token).toBe(token)
  await page.goBack()
  await page.goBack()
  await expect(top(page).getByText('我的客户')).toBeVisible()
})

test('doesn\'t ask customers to sign in if a staff session has expired on the same phone', async ({ signedIn: page, address, backend }) => {
  await page.goto('about:blank')
  backend.store.session = []
  backend.calls.length = 0
  // The scripts load slowly, so that the first responses arrive before the page is open.
  await page.route('**/assets/*.js', route => setTimeout(() => route.continue(), 300))
  await page.goto(scanUrl(address, 'ProductScanDetail', productCode))
  await expect(page.getByText('苏州澜泽精工装备有限公司')).toBeVisible()
  await expect(page).toHaveURL(/ProductScanDetail/)
  expect(backend.calls.filter(({ params }) => params.token)).toEqual([])
})

test('shared pages that a customer has opened don\'t use the account of signed-in staff, even after a reload', async ({ signedIn: page, address, backend }) => {
  await page.goto('about:blank')
  backend.calls.length = 0
  await page.goto(`${address}/#/packageSinglePage/RemoteSignDetail?work_order_id=9&type_id=3&enterprise_id=1`)
  await page.getByText('点击此处签字').click()
  await expect(page.getByText('请在此处签字')).toBeVisible()
  await page.reload()
  await expect(page.getByText('此页面的内容已失效，请重新打开')).toBeVisible()
  await expect(page).toHaveURL(/RemoteSignDetail/)
  await expect(page.getByText('点击此处签字')).toBeVisible()

  await open(page, '/packageSetting/ExpressTrace?order=SF1001')
  await page.reload()
  await expect.poll(() => backend.calls.findLast(({ path }) => path === '/field/get_express_trace')?.params.enterprise_id).toBe(1)

  await open(page, '/packageSinglePage/FeedbackByEnterprise?enterpriseId=1')
  // Back navigation works whether or not the map page has loaded again after the reload.
  for (const expectedText of ['确认选点', '点击重试']) {
    await top(page).getByText('地图定位').click()
    await expect(page.getByText('确认选点')).toBeVisible()
    if (expectedText === '点击重试')
      await page.route('**/assets/*', route => route.request().resourceType() === 'fetch' ? route.abort() : route.continue())
    await page.reload()
    await expect(page.getByText(expectedText)).toBeVisible()
    await page.unrouteAll()
    await top(page).locator('.uni-page-head-btn').click()
    await expect(top(page).getByText('上门报修')).toBeVisible()
  }
  expect(backend.calls.filter(({ params }) => params.token)).toEqual([])

  // The link to this page doesn't show whether a customer or a staff member has opened it.
  await page.goto('about:blank')
  backend.calls.length = 0
  await page.goto(`${address}/#/packageSetting/ExpressTrace?order=SF1001`)
  await expect(page.getByText('此页面的内容已失效')).toBeVisible()
  expect(backend.calls.filter(({ path }) => path === '/field/get_express_trace')).toEqual([])
})

test('explains invalid links, and only offers the home page if the link is for staff', async ({ page, address }) => {
  const backButton = top(page).getByLabel('返回')
  for (const route of [
    'pages/Gone',
    'packageSinglePage/Gone',
    'packageSetting/ExpressTrace?order=SF1001',
    'packageAfterSale/SignPageApp',
    'packageSinglePage/ChooseLocation',
  ]) {
    await page.goto('about:blank')
    await page.goto(`${address}/#/${route}`)
    await expect(top(page).getByText('友情提示')).toBeVisible()
    await expect(backButton, route).toHaveCount(route === 'pages/Gone' ? 1 : 0)
  }
  await page.goto('about:blank')
  await page.goto(scanUrl(address, 'ProductScanDetail', productCode))
  await expect(page.getByText('苏州澜泽精工装备有限公司')).toBeVisible()
  await open(page, '/packageSinglePage/Gone?id=1')
  await expect(top(page).getByText('此功能不在本应用中')).toBeVisible()
  await backButton.click()
  await expect(top(page).getByText('苏州澜泽精工装备有限公司')).toBeVisible()
})

test('back navigation from a second link returns to the product of the first one', async ({ page, address }) => {
  await page.goto(scanUrl(address, 'ProductScanDetail', productCode))
  await expect(page.getByText('苏州澜泽精工装备有限公司')).toBeVisible()
  await page.getByText('产品投诉').click()
  await expect(top(page).getByText('投诉内容')).toBeVisible()
  await open(page, scanUrl('', 'ProductScanDetail', 'https://qr.example.test/#/s?qr_id=S2001').slice(2))
  await expect(top(page).getByText('东莞启衡自动化设备有限公司')).toBeVisible()
  // The complaint form of the first product has lost its data, so it closes.
  await page.goBack()
  await expect(top(page).getByText('苏州澜泽精工装备有限公司')).toBeVisible()
  await page.locator('uni-movable-view').getByText('报修').click()
  await expect(page.getByText('确认', { exact: true }).or(top(page).getByText('报修产品'))).toBeVisible()
})

test('loads the contacts and products of the customer in the link, or of the stored customer if the link has none', async ({ page, address, backend }) => {
  await page.goto(`${address}/#/packageGallery/Portal`)
  // This page stores the customer.
  await expect(top(page).getByText('我的订单')).toBeVisible()
  const getCustomerId = (path: string) => backend.calls.findLast(call => call.path === path)?.params.end_user_id
  // The last form is for enterprise 2, but the stored customer belongs to enterprise 1.
  for (const [form, userId] of [
    ['RepairInfo?repairType=1&enterpriseId=1', 55],
    ['sendRepair/SendRepairService?enterpriseId=1&userId=7', 7],
    ['FeedbackData?from=portal&feedbackType=3&enterpriseId=2', undefined],
  ] as const) {
    await open(page, `/packageSinglePage/portal/${form}`)
    await expect.poll(() => getCustomerId('/end_user_address/default')).toBe(userId)
    await top(page).getByText(/^选择/).click()
    await expect(top(page).getByText(/^我的/)).toBeVisible()
    if (userId)
      await expect.poll(() => getCustomerId('/end_user/produce_list')).toBe(userId)
    await page.goBack()
  }
})
