import type { BrowserContext, Page } from '@playwright/test'
import type { Backend } from '../../backend'
import { expect, homeUrl, open, returnToApp, signIn, tap, test, top } from '../fixtures'

const titleInput = (page: Page) => top(page).locator('input').first()

async function fillNotice(page: Page) {
  await open(page, '/packageInformation/notice/Edit')
  await expect(top(page).getByText('新增通知公告')).toBeVisible()
  await titleInput(page).fill('停电通知')
  await top(page).locator('textarea').first().fill('周六停电')
  await top(page).getByText('请选择').last().click()
  await tap(page, '徐建华')
  await top(page).getByText('确定').click()
}

/** Returns the author of each copy of the notice. */
function getAuthors({ store }: Backend) {
  return store.notice
    .filter(({ title }) => title === '停电通知')
    .map(({ create_user_id }) => store.user.find(({ id }) => id === create_user_id)!.real_name)
}

/** Signs in with an account in a new window. */
async function signInNewWindow(context: BrowserContext, address: string, account: Backend['account']) {
  const otherWindow = await context.newPage()
  await otherWindow.goto(`${address}/#/pages/Login`)
  await signIn(otherWindow, account)
  await expect(otherWindow).toHaveURL(homeUrl)
  return otherWindow
}

async function signOut(window: Page) {
  await open(window, '/pages/My')
  await tap(window, '重新登录')
  await window.getByText('退出', { exact: true }).click()
  await expect(window).toHaveURL(/pages\/Login/)
}

test('signing in again in a second window keeps the form in the first one, and signing out affects both', async ({ signedIn: page, address, backend }) => {
  await open(page, '/packagePlanDevice/deviceOrder/Edit')
  await expect(top(page).getByText('派单到人')).toBeVisible()
  // The permissions load slowly.
  backend.next('/user/fun_tree', { delay: 3000 }, 2)
  const otherWindow = await signInNewWindow(page.context(), address, backend.account)
  await expect(top(page).getByText('派单到人')).toBeVisible()
  await returnToApp(page)
  await expect(top(page).getByText('派单到人')).toBeVisible()

  await fillNotice(page)
  // Only the session of the second window stays valid, so the first one has to use it.
  backend.store.session.splice(0, backend.store.session.length - 1)
  await tap(page, '保存')
  await expect.poll(() => getAuthors(backend)).toEqual([backend.store.user[0].real_name])
  await expect(top(page).getByText('派单到人')).toBeVisible()

  await fillNotice(page)
  await signOut(otherWindow)
  await tap(page, '保存')
  await signIn(page, backend.account)
  await expect(titleInput(page)).toHaveValue('停电通知')
})

test('signing in also signs in the other windows that show the sign-in page', async ({ page, address, backend }) => {
  const otherWindow = await page.context().newPage()
  const expectSignInPage = (window: Page) => expect(window).toHaveURL(/pages\/Login/)
  for (const window of [page, otherWindow]) {
    await window.goto(address)
    await expectSignInPage(window)
  }
  await signIn(page, backend.account)
  await expect(otherWindow).toHaveURL(homeUrl)
  await open(otherWindow, '/packagePlanDevice/deviceOrder/Edit')
  await expect(top(otherWindow).getByText('派单到人')).toBeVisible()

  await fillNotice(otherWindow)
  backend.store.session = []
  await tap(otherWindow, '保存')
  await expectSignInPage(otherWindow)
  await page.reload()
  await expectSignInPage(page)
  await signIn(page, backend.account)
  await expect(titleInput(otherWindow)).toHaveValue('停电通知')
  await tap(otherWindow, '保存')
  await expect.poll(() => getAuthors(backend)).toEqual([backend.store.user[0].real_name])

  // A window that shows another website is also signed in after the user has navigated back to the app.
  backend.store.session = []
  for (const window of [page, otherWindow]) {
    await window.reload()
    await expectSignInPage(window)
  }
  await otherWindow.goto('about:blank')
  await signIn(page, backend.account)
  await expect(page).toHaveURL(homeUrl)
  await otherWindow.goBack()
  await expect(otherWindow).toHaveURL(homeUrl)
})

test('two users can work in two windows of the same browser', async ({ signedIn: page, address, backend }) => {
  const [{ real_name: ownName, data_fun }] = backend.store.user
  // Both users need the permission to publish notices.
  backend.store.user.find(({ real_name }) => real_name === '徐建华')!.data_fun = data_fun
  await open(page, '/packageCRM/customer/List')
  await top(page).getByLabel('排序').click()
  await top(page).getByText('降序').first().click()
  await top(page).getByText('确定').click()
  await fillNotice(page)
  const otherWindow = await signInNewWindow(page.context(), address, backend.accountOf('徐建华'))
  await tap(page, '保存')
  await expect.poll(() => getAuthors(backend)).toEqual([ownName])
  await expect(page).toHaveURL(/customer\/List/)

  await open(page, '/pages/My')
  await page.reload()
  await expect(top(page).getByText(ownName)).toBeVisible()
  backend.calls.length = 0
  // The window still has the sort order of its own user.
  await open(page, '/packageCRM/customer/List')
  await expect.poll(() => backend.calls.find(({ path }) => path === '/customer/list')?.params).toMatchObject({ sortOrder: 'descend' })
  await fillNotice(otherWindow)
  await tap(otherWindow, '保存')
  await expect.poll(() => getAuthors(backend)).toEqual([ownName, '徐建华'])

  // A new window uses the latest sign-in.
  const thirdWindow = await page.context().newPage()
  await thirdWindow.goto(`${address}/#/pages/My`)
  await expect(top(thirdWindow).getByText('徐建华')).toBeVisible()
  // If a user has to sign in again, their window must not switch to the other user, even after a reload.
  backend.store.session = backend.store.session.filter(({ user_id }) => user_id !== backend.store.user[0].id)
  await page.reload()
  await expect(page).toHaveURL(/pages\/Login/)
  await page.reload()
  await open(page, '/pages/My')
  await expect(page).toHaveURL(/pages\/Login/)
})

test('a window stays signed out while another user works in a second window', async ({ signedIn: page, address, backend }) => {
  await signInNewWindow(page.context(), address, backend.accountOf('徐建华'))
  await signOut(page)
  await returnToApp(page)
  await page.waitForTimeout(500)
  await expect(page).toHaveURL(/pages\/Login/)
})
