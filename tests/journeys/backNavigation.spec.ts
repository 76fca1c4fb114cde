import type { Page } from '@playwright/test'
import type { Backend } from '../../backend'
import { open, test, top } from '../fixtures'
import { testBackNavigation } from '../backNavigation'

function createActions(page: Page, backend: Backend) {
  const routes: string[] = []
  return {
    backend,
    top: top(page),
    open(route: string) {
      routes.push(route)
      return open(page, route)
    },
    async getPageCount() {
      // The pages above the current one have been closed.
      routes.splice(routes.lastIndexOf(page.url().split('#')[1]) + 1)
      return routes.length
    },
  }
}

test('the title bar\'s back button closes the top layer or the page', ({ signedIn: page, backend }) => testBackNavigation(createActions(page, backend), 'title', () => page.touchscreen.tap(22, 22)))

test.describe(() => {
  // The app ignores repeated back navigation for a second after a form has closed. On a busy machine, the test can miss
  // this second.
  test.describe.configure({ retries: 2 })

  test('the browser\'s back navigation closes the top layer or the page', ({ signedIn: page, backend }) => testBackNavigation(createActions(page, backend), 'browser', () => page.evaluate(() => history.back())))
})
