import type { Page, Route } from '@playwright/test'
import { expect, open, pixel, selectFiles, signIn, test, top } from '../fixtures'

const entry = (page: Page, name: string) => top(page).getByText(name, { exact: true })
const toast = (page: Page, text: string) => page.getByText(text).last()

test('shows the cached menu while the home page reloads its data in the correct order', async ({ signedIn: page, backend }) => {
  const getPaths = () => backend.calls.map(call => call.path)
  await expect(entry(page, '知识库')).toBeVisible()
  await expect.poll(getPaths).toContain('/my_menu/get_info')
  backend.calls.length = 0
  for (const path of ['/user/info', '/user/fun_tree', '/wechat/home'])
    backend.hold(path, {}, 2)
  await page.reload()
  await expect(entry(page, '知识库')).toBeVisible()
  await expect(entry(page, '合同订单').first()).toBeVisible()

  await expect.poll(getPaths).toContain('/wechat/home')
  expect(getPaths()).not.toContain('/my_menu/get_info')
  backend.release()
  await expect.poll(getPaths).toContain('/my_menu/get_info')
  expect(getPaths().lastIndexOf('/user/info')).toBeLessThan(getPaths().lastIndexOf('/user/fun_tree'))
  expect(getPaths().lastIndexOf('/user/fun_tree')).toBeLessThan(getPaths().indexOf('/my_menu/get_info'))
})

test('checks for a new version at midnight, and shows no message if there is none', async ({ signedIn: page, backend }) => {
  await page.clock.install()
  await page.reload()
  await expect(entry(page, '知识库')).toBeVisible()
  await page.clock.fastForward('24:00:00')
  await expect.poll(() => backend.calls.some(({ path }) => path === '/orv_app_version/get_latest_versions')).toBe(true)
  await page.waitForTimeout(500)
  await expect(page.getByText('已是最新版本')).toHaveCount(0)
})

test('offers a retry if the menu fails to load after signing in, and loads missing images again', async ({ page, context, address, backend }) => {
  // The browser has cached the start page of an earlier release, whose script no longer exists, so the page reloads.
  await page.route(`${address}/`, async (route) => {
    const response = await route.fetch()
    await route.fulfill({ response, body: (await response.text()).replace('/index-', '/former-') })
  }, { times: 1 })
  await page.goto(address)
  const missingIcons = new Set<string>()
  await page.route('**/icons/index/*', (route) => {
    const url = route.request().url()
    const isRepeated = missingIcons.has(url)
    missingIcons.add(url)
    return isRepeated && !url.endsWith('/user.png') ? route.continue() : route.abort()
  })
  await page.route('**/user/fun_tree', route => route.fulfill({ status: 500 }))
  await page.addLocatorHandler(page.getByText('确认', { exact: true }), button => button.click(), { noWaitAfter: true })
  await signIn(page, backend.account)
  await expect(page.getByText('功能菜单未能加载')).toBeVisible()
  await page.unroute('**/user/fun_tree')
  await page.getByText('重试').click()
  await expect(entry(page, '知识库')).toBeVisible()
  // The app loads missing images once more after a few seconds, and whenever the device is online again.
  const missingImages = top(page).locator('uni-image:not(:has(img))')
  await expect(missingImages).toHaveCount(1)
  await page.unroute('**/icons/index/*')
  await context.setOffline(true)
  await context.setOffline(false)
  await expect(missingImages).toHaveCount(0)
})

test('selects up to five shortcuts, keeps them if saving fails, and shows them on the home page in the selected order', async ({ signedIn: page, backend }) => {
  await page.getByText('编辑常用').click()
  const availableEntry = (name: string) => top(page).locator('uni-scroll-view').getByText(name, { exact: true })
  const shortcuts = top(page).locator('.card', { hasText: '首页常用功能' })
  await expect(shortcuts.getByText('合同订单')).toBeVisible()
  await availableEntry('合同订单').click()
  await expect(toast(page, '当前功能已在常用功能中')).toBeVisible()
  for (const name of ['维保/点检', '知识库', '报价单'])
    await availableEntry(name).click()
  await availableEntry('用户管理').click()
  await expect(toast(page, '常用功能不能大于5个')).toBeVisible()
  await shortcuts.getByText('客户管理').click()

  const save = top(page).getByText('保存', { exact: true })
  backend.next('/my_menu/edit_info', { status: 500 })
  await save.click()
  await expect(toast(page, '请求异常')).toBeVisible()
  await expect(shortcuts.getByText('报价单')).toBeVisible()
  backend.hold('/my_menu/get_info')
  await save.click()
  await expect(page.getByText('编辑常用')).toBeVisible()
  await expect(top(page).locator('.home-shortcuts')).toHaveText(/合同订单\s*维保\/点检\s*知识库\s*报价单/)
})

test('replaces an invalid list of shortcuts when the user saves a new one', async ({ signedIn: page, backend }) => {
  const [user] = backend.store.user
  backend.store.my_menu = [{ user_id: user.id, content: '{broken' }]
  await page.getByText('编辑常用').click()
  await expect(top(page).locator('.card', { hasText: '首页常用功能' }).getByText('合同订单')).toBeVisible()
  await top(page).locator('uni-scroll-view').getByText('知识库', { exact: true }).click()
  await top(page).getByText('保存', { exact: true }).click()
  await expect(top(page).locator('.home-shortcuts')).toHaveText(/客户管理\s*合同订单\s*知识库/)
})

test('opens the device of a scanned QR code, and rejects invalid codes', async ({ signedIn: page, backend }) => {
  let code = ''
  page.on('dialog', dialog => dialog.accept(code))
  const scan = async (text: string) => {
    code = text
    await entry(page, '维保/点检').click()
  }
  const getScanParams = () => backend.calls
    .filter(({ path }) => path === '/inspection_task/scan_device')
    .map(({ params }) => [params.type, params.qr_id])

  for (const invalidCode of [
    'https://evil.example/#/d?i=D1000&x=qr.example.test',
    'javascript:alert(1)#/d?i=1',
    'https://qr.example.test/d?i=D1000',
  ]) {
    await scan(invalidCode)
    await expect(toast(page, '二维码错误')).toBeVisible()
    await expect(toast(page, '二维码错误')).toBeHidden()
  }
  expect(getScanParams()).toEqual([])
  await scan('https://qr.example.test/#/s?i=unknown')
  await expect(toast(page, '二维码未绑定')).toBeVisible()
  await scan('https://qr.example.test/#/d?i=D1000')
  await expect(page).toHaveURL(/InspectionScanDetail/)
  expect(getScanParams()).toEqual([['s', 'unknown'], ['d', 'D1000']])
})

test('offers the available actions if the QR code of a production order opens the app', async ({ signedIn: page, address }) => {
  const launch = (text: string) => page.goto(`${address}/#/pages/Index?q=${encodeURIComponent(text)}`)
  await launch('https://evil.example/p?i=7&from=example.test')
  await expect(toast(page, '二维码错误')).toBeVisible()
  await launch('https://bill.example.test/p')
  await expect(toast(page, '二维码参数错误')).toBeVisible()
  await launch('https://bill.example.test/p?i=7')
  await expect(page.getByText('选择操作')).toBeVisible()
  await page.getByText('质检').click()
  await expect(page.getByText('此功能不在本应用中')).toBeVisible()
  await page.getByLabel('返回').last().click()
  await expect(page.getByText('选择操作')).toBeHidden()
  await expect(page.getByText('消息', { exact: true })).toBeVisible()
})

/**
 * Delays the request that checks whether the user follows the WeChat account. The returned function sends it and waits
 * for the response.
 */
function delayFollowCheck(page: Page) {
  const delayedRoute = new Promise<Route>(resolve => page.route('**/user/has_subscribe', resolve, { times: 1 }))
  return async () => {
    const response = page.waitForResponse('**/user/has_subscribe')
    await (await delayedRoute).continue()
    await response
    await page.waitForTimeout(300)
  }
}

test('asks users once a day to follow the WeChat account', async ({ page, address, backend }) => {
  backend.store.user[0].has_subscribe = false
  await page.goto(address)
  const continueFollowCheck = delayFollowCheck(page)
  await signIn(page, backend.account)
  await expect(entry(page, '知识库')).toBeVisible()
  // If the response arrives while another tab is open, the dialog waits for the home page and doesn't hide the tab bar.
  await page.getByText('我的', { exact: true }).click()
  await continueFollowCheck()
  await page.getByText('首页', { exact: true }).click()
  await expect(page.getByText('请关注公众号')).toBeVisible()

  // The enlarged image covers the dialog, so a tap closes only the image.
  await page.getByLabel('公众号二维码').click()
  const image = page.locator('#u-a-p img')
  await image.click()
  await expect(image).toBeHidden()
  await expect(page.getByText('请关注公众号')).toBeVisible()

  await page.getByText('我知道了').click()
  await expect(page.getByText('请关注公众号')).toBeHidden()
  await page.reload()
  await expect(entry(page, '知识库')).toBeVisible()
  expect(backend.calls.filter(({ path }) => path === '/user/has_subscribe')).toHaveLength(1)
})

test('only the current home page asks users to follow the WeChat account', async ({ page, address, backend }) => {
  const followDialog = page.getByText('请关注公众号').locator('visible=true')
  const closeFollowDialog = async () => {
    await expect(followDialog).toBeVisible()
    await page.getByText('我知道了').locator('visible=true').click()
    await expect(page.getByText('消息', { exact: true })).toBeVisible()
  }
  backend.store.user[0].has_subscribe = false
  await page.goto(address)
  const continueFollowCheck = delayFollowCheck(page)
  await signIn(page, backend.account)
  await expect(entry(page, '知识库')).toBeVisible()
  await open(page, '/packageCRM/follow/List')
  await expect(page.getByText('条数据')).toBeVisible()
  await continueFollowCheck()
  // Back navigation closes the current page, not the dialog on the home page.
  const lastHomeResponse = page.waitForResponse('**/my_menu/get_info')
  await page.goBack()
  await closeFollowDialog()
  await lastHomeResponse

  // The dialog appears again after a new sign-in, even on the same day. The home page of the expired session must not
  // prevent this. Only one request is rejected, because each rejection would open the sign-in page again.
  backend.next('/notice/read', { envelope: { success: false, error_code: '001', msg: '请先登录' } })
  await open(page, '/packageInformation/notice/Detail?id=1')
  await expect(page).toHaveURL(/pages\/Login/)
  await page.goBack()
  await expect(page).toHaveURL(/notice\/Detail/)
  await page.goBack()
  await expect(page).toHaveURL(/pages\/Login/)
  await signIn(page, backend.account)
  await closeFollowDialog()
  await open(page, '/pages/My')
  await page.getByText('重新登录').click()
  await page.getByText('退出', { exact: true }).click()
  await signIn(page, backend.account)
  await closeFollowDialog()
})

test('shows a new profile image immediately, and keeps the old one if the upload is rejected', async ({ signedIn: page, backend }) => {
  const avatar = page.getByLabel('更换头像')
  const selectImage = () => selectFiles(() => avatar.click(), page, { name: 'me.png', mimeType: 'image/png', buffer: pixel })
  backend.next('/upload/update_avatar', { envelope: { success: false, msg: 'no' } })
  await selectImage()
  await expect(toast(page, '图片上传失败')).toBeVisible()
  await expect(avatar.locator('img')).toHaveAttribute('src', /people/)
  await selectImage()
  await expect(avatar.locator('img')).toHaveAttribute('src', /files/)
})
