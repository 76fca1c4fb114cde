import type { Page } from '@playwright/test'
import type { Backend } from '../../backend'
import { expect, open, sheet, test, top } from '../fixtures'
import { testBackNavigation } from '../backNavigation'

function createActions(page: Page, backend: Backend) {
  const routes: string[] = []
  return {
    backend,
    clock: page.clock,
    top: top(page),
    open(route: string) {
      routes.push(route)
      return open(page, route)
    },
    async getPageCount() {
      const route = page.url().split('#')[1]
      // The page may have been opened by a tap.
      if (!routes.includes(route))
        routes.push(route)
      // The pages above the current one have been closed.
      routes.splice(routes.lastIndexOf(route) + 1)
      return routes.length
    },
  }
}

test('the title bar\'s back button closes the top layer or the page', ({ signedIn: page, backend }) =>
  testBackNavigation(createActions(page, backend), 'title', () => page.touchscreen.tap(22, 22)))

test('the browser\'s back navigation closes the top layer or the page', ({ signedIn: page, backend }) =>
  testBackNavigation(createActions(page, backend), 'browser', () => page.evaluate(() => history.back())))

test('the URL belongs to the page on the screen after pressing back twice quickly', async ({ signedIn: page }) => {
  await open(page, '/packageCRM/customer/List')
  await top(page).locator('.card').first().click()
  await top(page).getByText('修改标签').click()
  await expect(sheet(page)).toBeInViewport({ ratio: 0.99 })
  await page.evaluate(() => {
    history.back()
    history.back()
  })
  await expect(sheet(page)).toBeHidden()
  await page.waitForTimeout(500)
  await expect(top(page).getByText('修改标签')).toBeVisible()
  await expect(page).toHaveURL(/customer\/Detail/)
})
