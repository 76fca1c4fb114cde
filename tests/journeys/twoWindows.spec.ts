import type { Page } from '@playwright/test'
import { expect, open, signIn, tap, test, top } from '../fixtures'

const title = (page: Page) => top(page).locator('input').first()

async function fillNotice(page: Page) {
  await open(page, '/packageInformation/notice/Edit')
  await title(page).fill('停电通知')
  await top(page).locator('textarea').first().fill('周六停电')
  await top(page).getByText('请选择').last().click()
  await tap(page, '徐建华')
  await top(page).getByText('确定').click()
}

test('what somebody has filled in goes out under no other name, and waits for them', async ({ signedIn: page, address, backend }) => {
  const notices = () => backend.store.notice.filter(({ title }) => title === '停电通知')
  await fillNotice(page)
  const other = await page.context().newPage()
  await other.goto(`${address}/#/pages/Login`)
  await signIn(other, backend.account)
  await expect(other).toHaveURL(/#\/$|pages\/Index/)

  // The same person has a new sign-in there: the old one is refused, but nobody has to sign in again.
  backend.store.session.shift()
  await tap(page, '保存')
  await expect.poll(() => notices().length).toBe(1)
  expect(await other.evaluate(() => localStorage.getItem('token'))).toContain(backend.store.session[0].token)

  await page.bringToFront()
  await fillNotice(page)
  // They have signed out there: here they sign in again, and go on.
  await other.evaluate(() => localStorage.clear())
  backend.store.session = []
  await tap(page, '保存')
  await signIn(page, backend.account)
  await expect(title(page)).toHaveValue('停电通知')

  await other.goto(`${address}/#/pages/Login`)
  await signIn(other, backend.accountOf('徐建华'))
  await expect(top(other).getByText('徐建华')).toBeVisible()
  await tap(page, '保存')
  await expect(page.getByText('已登录其他账号，之前打开的页面已关闭')).toBeVisible()
  await expect(page).toHaveURL(/#\/$|pages\/Index/)
  expect(notices()).toHaveLength(1)
})
