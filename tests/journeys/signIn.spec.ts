import type { Page } from '@playwright/test'
import { expect, homeUrl, open, returnToApp, signIn, tap, test, top } from '../fixtures'

const loginUrl = /pages\/Login/
const signInButton = (page: Page) => page.getByText('立即登录')

test('signs in after a wrong password, stays signed in after a reload, and never logs passwords or tokens', async ({ page, address, backend }) => {
  const log: string[] = []
  page.on('console', message => log.push(message.text()))
  const { mobile, password } = backend.account

  // The phone's clock is three hours fast.
  await page.clock.setSystemTime(Date.now() + 3 * 3_600_000)
  await page.goto(address)
  await expect(page).toHaveURL(loginUrl)
  await signIn(page, { mobile, password: 'wrong-secret' })
  await expect(page.getByText('手机号或密码错误')).toBeVisible()
  await expect(page.locator('input').first()).toHaveValue(mobile)

  // Users may paste the phone number with a country code and dashes.
  await page.locator('input').first().selectText()
  await page.keyboard.insertText(`+86 ${mobile.slice(0, 3)}-${mobile.slice(3, 7)}-${mobile.slice(7)}`)
  await page.locator('input[type=password]').fill(password)
  await signInButton(page).click()
  await expect(page.getByText(backend.store.user[0].real_name)).toBeVisible()
  await page.reload()
  await expect(page.getByText(backend.store.user[0].real_name)).toBeVisible()

  const stored = await page.evaluate(() => ({ ...localStorage }))
  const loggedOrStored = log.join('\n') + JSON.stringify({ ...stored, token: '', user: '' })
  for (const secret of [password, 'wrong-secret', stored.token])
    expect(loggedOrStored).not.toContain(secret)
  expect(stored.user).not.toContain(password)
})

test('sends the whole password if the user taps the button right after the last letter', async ({ page, address, backend }) => {
  const { mobile, password } = backend.account
  await page.goto(address)
  await page.locator('input').first().fill(mobile)
  await page.getByText('我已阅读并同意').click()
  // While the clock is paused, the input only emits the first letter.
  await page.clock.install()
  await page.clock.pauseAt(Date.now() + 30_000)
  await page.locator('input[type=password]').pressSequentially(password)
  // Like a tap on a phone, this doesn't move the focus.
  await signInButton(page).dispatchEvent('click')
  await page.clock.resume()
  await expect(page.getByText(backend.store.user[0].real_name)).toBeVisible()
})

test('validates the form before it sends a request', async ({ page, address, backend }) => {
  await page.goto(address)
  await page.locator('input').first().fill('13800000001')
  await page.locator('input[type=password]').fill('with blank')
  await expect(page.getByText('密码不能有空格')).toBeVisible()
  await page.getByText('我已阅读并同意').click()
  await signInButton(page).click()
  await page.waitForTimeout(500)
  expect(backend.calls.map(call => call.path)).not.toContain('/user/login_by_pwd')
})

test('shows a message for its full duration, even if it replaces another one', async ({ page, address }) => {
  await page.goto(address)
  const password = page.locator('input[type=password]')
  await password.fill('with blank')
  await page.waitForTimeout(2000)
  await password.fill('with another blank')
  await page.waitForTimeout(1500)
  await expect(page.getByText('密码不能有空格')).toBeVisible()
})

const reloadFaults = [
  ['the session has expired', { envelope: { success: false, error_code: '001', msg: '' } }, '立即登录'],
  ['the account is signed in elsewhere', { envelope: { success: false, error_code: '003', msg: '账号已在别处登录' } }, '账号已在别处登录'],
  ['the enterprise was deleted', { envelope: { success: false, error_code: '005', msg: '企业不存在' } }, '企业不存在'],
  ['the server has an error', { status: 500, body: 'oops' }, '网络请求出错'],
  ['the response isn\'t JSON', { status: 200, body: '<html>proxy</html>' }, '网络请求出错'],
  ['the connection is lost', { cut: true }, '您似乎断开了网络连接'],
  ['the backend rejects the request', { envelope: { success: false, msg: '企业已停用', post_track: 2 } }, '企业已停用'],
] as const

for (const [name, fault, text] of reloadFaults) {
  test(`a reload shows "${text}" if ${name}`, async ({ signedIn: page, backend }) => {
    backend.next('/enterprise/detail', fault)
    await page.reload()
    await expect(page.getByText(text).last()).toBeVisible()
  })
}

const signInFaults = [
  ['a server error', { status: 500 }, '请求异常，错误代码：500'],
  ['a response that isn\'t JSON', { status: 200, body: '<html>proxy</html>' }, '请求失败'],
  ['a lost connection', { cut: true }, '请求失败'],
] as const

for (const [name, fault, text] of signInFaults) {
  test(`the user can sign in again after ${name}`, async ({ page, address, backend }) => {
    await page.goto(address)
    backend.next('/user/login_by_pwd', fault)
    await signIn(page, backend.account)
    await expect(page.getByText(text)).toBeVisible()
    await signInButton(page).click()
    await expect(page.getByText(backend.store.user[0].real_name)).toBeVisible()
  })
}

test('explains that a page isn\'t part of this app', async ({ signedIn: page, address }) => {
  for (const route of ['packageAfterSale/workOrder/Detail?id=1', 'packageStock/goods/List']) {
    await page.goto(`${address}/#/${route}`)
    await page.reload()
    await expect(page.getByText('此功能不在本应用中')).toBeVisible()
  }
  await page.getByLabel('返回').last().click()
  await expect(page).toHaveURL(homeUrl)
})

test('opens the terms of service inside the app, but no other websites', async ({ page, address }) => {
  await page.goto(address)
  await page.getByText('用户服务条款》').click()
  await expect(page.frameLocator('iframe').getByText('条款').first()).toBeVisible()
  await page.goto(`${address}/#/packageSetting/Helper?url=${encodeURIComponent('https://evil.example/')}`)
  await page.reload()
  await expect(page.getByText('此链接不能在应用内打开')).toBeVisible()
  expect(await page.locator('iframe').count()).toBe(0)
})

test('loads lists, records and forms automatically after the user has signed in again', async ({ signedIn: page, backend }) => {
  const [customer] = backend.store.customer
  for (const [route, path, text] of [
    ['/packageCRM/customer/List', '/customer/list', '共 26 条数据'],
    [`/packageCRM/customer/Detail?id=${customer.id}`, '/customer/detail', customer.name],
    ['/packageCRM/customer/Edit', '/field/list', '保存'],
  ]) {
    backend.next(path, { envelope: { success: false, error_code: '001', msg: '请先登录' } })
    await open(page, route)
    await expect(page).toHaveURL(loginUrl)
    await signIn(page, backend.account)
    await expect(page).toHaveURL(new RegExp(route.replace('?', '.')))
    await expect(top(page).getByText(text).first()).toBeVisible()
    await expect(top(page).getByText('重试')).toBeHidden()
  }
})

test('returns to the list if a record was still loading when the session expired', async ({ signedIn: page, backend }) => {
  await open(page, '/packageCRM/customer/List')
  const row = top(page).locator('.card').first()
  await expect(row).toBeVisible()
  backend.store.session = []
  const signInOpened = page.waitForURL(loginUrl)
  await page.route('**/assets/*.js', route => signInOpened.then(() => route.continue()))
  await row.click()
  await returnToApp(page)
  await expect.poll(() => backend.calls.map(({ path }) => path)).toContain('/customer/detail')
  await signIn(page, backend.account)
  await expect(page).toHaveURL(/customer\/List/)
  await expect(row).toBeVisible()
})

test('opens the sign-in page only once if pages load slowly, and again if the user leaves it before', async ({ signedIn: page, backend }) => {
  const getHistoryLength = () => page.evaluate(() => history.length)
  await open(page, '/packageCRM/customer/List')
  const initialLength = await getHistoryLength()
  backend.store.session = []
  await page.route(/assets\/(?!index)/, async (route) => {
    await new Promise(resolve => setTimeout(resolve, 1500))
    await route.continue()
  })
  await page.reload()
  await expect(page).toHaveURL(loginUrl)
  await page.goBack()
  await expect(signInButton(page)).toBeVisible()
  expect(await getHistoryLength()).toBe(initialLength + 1)
})

test('ignores a sign-in response after the user has left the page, and keeps the unsaved form', async ({ signedIn: page, backend }) => {
  const titleInput = top(page).locator('input').first()
  await open(page, '/packageInformation/notice/Edit')
  await titleInput.fill('停电通知')
  await top(page).locator('textarea').first().fill('周六停电')
  await top(page).getByText('请选择').last().click()
  await tap(page, '徐建华')
  await top(page).getByText('确定').click()
  backend.store.session = []
  await tap(page, '保存')
  await expect(page).toHaveURL(loginUrl)

  backend.hold('/user/login_by_pwd')
  await signIn(page, backend.accountOf('徐建华'))
  await page.goBack()
  await expect(titleInput).toHaveValue('停电通知')
  backend.release()
  // The backend has created a session, but the app must not use it.
  await expect.poll(() => backend.store.session).toHaveLength(1)
  await page.waitForTimeout(500)
  await tap(page, '保存')
  await signIn(page, backend.account)
  await expect(titleInput).toHaveValue('停电通知')
  await tap(page, '保存')
  const [{ id: create_user_id }] = backend.store.user
  await expect.poll(() => backend.store.notice.at(-1)).toMatchObject({ title: '停电通知', create_user_id })
})
