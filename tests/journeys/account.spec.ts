import { expect, holdDown, open, signIn, tap, test, top } from '../fixtures'

test('selects a work status, changes the password, and resets a forgotten password', async ({ signedIn: page, backend }) => {
  const { mobile, password } = backend.account
  const user = backend.store.user[0]
  /** Closes the dialog that the home page shows after sign-in, and checks that the tab bar is visible again. */
  const expectHomePage = async () => {
    await page.getByText('我知道了').click()
    await expect(page.getByText(user.real_name)).toBeVisible()
    await expect(page.locator('uni-tabbar')).toBeVisible()
  }
  await page.getByText('我的', { exact: true }).click()
  // After the next sign-in, the home page shows the dialog that `expectHomePage` closes. Don't set this earlier,
  // because the first home page may still be loading the value.
  user.has_subscribe = false
  const { name } = backend.store.work_status.find(({ id }) => id === user.work_status_id)!
  await top(page).getByText(name).click()
  await expect(page.getByText('选择状态')).toBeVisible()
  await page.getByText('确定', { exact: true }).click()

  await top(page).getByText('修改密码').click()
  const [currentPassword, newPassword, repeatedPassword] = [0, 1, 2].map(index => top(page).locator('input').nth(index))
  await currentPassword.fill(password)
  await newPassword.fill('new secret')
  await repeatedPassword.fill('new secret')
  await top(page).getByText('保存').click()
  await expect(page.getByText('密码不能有空格')).toBeVisible()
  await newPassword.fill('new-secret-1')
  await repeatedPassword.fill('new-secret-2')
  await top(page).getByText('保存').click()
  await expect(page.getByText('两次密码不一致')).toBeVisible()
  await repeatedPassword.fill('new-secret-1')
  await top(page).getByText('保存').click()
  await expect(page).toHaveURL(/pages\/Login/)
  expect(await page.evaluate(() => localStorage.getItem('token'))).toBeNull()

  await page.getByText('忘记密码?').click()
  await top(page).locator('input').nth(0).fill(mobile)
  // The error has to appear even if another message is still visible.
  backend.next('/user/send_find_pwd_sms', { envelope: { success: false, msg: '短信发送太频繁' } })
  await top(page).getByText('发送验证码').click()
  await expect(page.getByText('短信发送太频繁')).toBeVisible()
  await top(page).getByText('发送验证码').click()
  await expect(top(page).getByText(/\d+s/)).toBeVisible()
  await top(page).locator('input').nth(1).fill(backend.store.sms.at(-1)!.code)
  await top(page).locator('input').nth(2).fill('third-secret')
  await top(page).locator('input').nth(3).fill('third-secret')
  await top(page).getByText('修改密码').click()
  await expect(page).toHaveURL(/pages\/Login/)
  await signIn(page, { mobile, password: 'new-secret-1' })
  await expect(page.getByText('手机号或密码错误')).toBeVisible()
  await page.locator('input[type=password]').fill('third-secret')
  await page.getByText('立即登录').click()
  await expectHomePage()

  // Signing out fails, because the backend has ended the session or doesn't respond.
  for (const [oldPassword, password, fault] of [
    ['third-secret', 'new-secret-1', { envelope: { success: false, error_code: '001', msg: '' } }],
    ['new-secret-1', 'new-secret-2', { cut: true }],
  ] as const) {
    await open(page, '/packageSetting/EditPassword')
    for (const [index, value] of [oldPassword, password, password].entries())
      await top(page).locator('input').nth(index).fill(value)
    backend.next('/user/logout', fault)
    await top(page).getByText('保存').click()
    await expect(page.getByText('修改成功')).toBeVisible()
    await signIn(page, { mobile, password })
    await expectHomePage()
  }

  await page.getByText('我的', { exact: true }).click()
  await tap(page, '重新登录')
  await tap(page, '退出')
  await signIn(page, { mobile, password: 'new-secret-2' })
  await expectHomePage()
})

test('opens the help pages, and saves the QR code of the service contact on a long press', async ({ signedIn: page, backend }) => {
  backend.store.enterprise[0].service_user!.service_qr = 'data:image/gif;base64,R0lGODlhAQABAAAAACwAAAAAAQABAAA='
  await page.getByText('我的', { exact: true }).click()
  for (const entry of ['视频教程', '使用帮助', '登录电脑管理后台', '更新日志']) {
    await top(page).getByText(entry, { exact: true }).click()
    await expect(page.frameLocator('iframe').getByRole('heading', { name: entry })).toBeVisible()
    await page.goBack()
    // A second tap within half a second would be ignored.
    await page.waitForTimeout(500)
  }

  await top(page).getByText('专属客服').click()
  const saved = page.waitForEvent('download')
  const qrCode = top(page).locator('uni-image', { has: page.locator('img[src^=data]') })
  const changedTouches = [{ identifier: 0, clientX: 180, clientY: 300 }]
  await qrCode.dispatchEvent('touchstart', { touches: changedTouches, changedTouches })
  expect((await saved).suggestedFilename()).toBe('file.gif')
  await expect(page.getByText('保存图片成功')).toBeVisible()

  // WeChat's browser can't download files, so it shows a preview that stays open after the long press.
  await page.evaluate(() => Object.defineProperty(navigator, 'userAgent', { value: 'MicroMessenger' }))
  await holdDown(page, qrCode)
  await expect(page.getByText('请长按图片保存')).toBeVisible()
  await expect(page.locator('#u-a-p img[src^=data]')).toBeVisible()
})

test('registers with an invitation code', async ({ page, address, backend }) => {
  await page.goto(`${address}/#/packageSetting/Register?invite_code=AB12`)
  const values = ['13911112222', '', 'own-secret', 'own-secret', '田野', '田野机械']
  await top(page).locator('input').nth(0).fill(values[0])
  await top(page).getByText('发送验证码').click()
  await expect(top(page).getByText(/\d+s/)).toBeVisible()
  values[1] = backend.store.sms.at(-1)!.code
  // The phone's clock is set back. The countdown must not wait until the clock has caught up.
  await page.clock.setSystemTime(Date.now() - 3_600_000)
  await expect(top(page).getByText('发送验证码')).toBeVisible()
  await page.clock.setSystemTime(Date.now())
  for (const [index, value] of values.entries())
    await top(page).locator('input').nth(index).fill(value)
  for (const index of [2, 3])
    await top(page).locator('input').nth(index).fill('own secret')
  await expect(page.getByText('密码不能有空格')).toBeVisible()
  await top(page).getByText('确认注册').click()
  for (const index of [2, 3])
    await top(page).locator('input').nth(index).fill(values[index])
  await top(page).getByText('确认注册').click()
  await expect(page).toHaveURL(/pages\/Login/)
  expect(backend.calls.find(({ path }) => path === '/user/register')?.params).toMatchObject({ invite_code: 'AB12', channel: 10 })
  await signIn(page, { mobile: values[0], password: values[2] })
  await expect(page.getByText('田野机械')).toBeVisible()
})

test('pages report no errors if responses contain no data', async ({ signedIn: page }) => {
  await expect(page.getByText('知识库', { exact: true })).toBeVisible()
  const errors: string[] = []
  page.on('pageerror', ({ message }) => errors.push(message))
  page.on('console', message => message.type() === 'error' && errors.push(message.text()))
  await page.route('**/api/**', route => route.fulfill({ json: { success: true, data: null } }))

  for (const tab of ['消息', '我的', '首页'])
    await page.locator('.uni-tabbar').getByText(tab, { exact: true }).click()
  await expect(page.getByText('陈立峰')).toBeVisible()
  const information = [
    'Messages?id=1',
    'notice/List',
    'notice/Detail?id=1',
    'notice/Edit?id=1',
    'knowledge/List',
    'knowledge/Detail?id=1',
    'knowledge/Edit?id=1',
  ]
  const settings = ['MyMenu', 'CustomerService', 'Recommend', 'EditMobile', 'ExpressTrace?order=1']
  for (const route of [...information.map(name => `/packageInformation/${name}`), ...settings.map(name => `/packageSetting/${name}`)]) {
    await open(page, route)
    await expect(page.locator(`uni-page[data-page="${route.slice(1).split('?')[0]}"]`)).toBeVisible()
    await page.waitForTimeout(300)
    expect(errors, route).toEqual([])
  }
})
