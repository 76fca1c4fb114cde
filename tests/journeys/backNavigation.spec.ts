import type { Page } from '@playwright/test'
import type { Backend } from '../../backend'
import { open, test, top } from '../fixtures'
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

test('the title bar\'s back button closes the top layer or the page', ({ signedIn: page, backend }) => testBackNavigation(createActions(page, backend), 'title', () => page.touchscreen.tap(22, 22)))

test('the browser\'s back navigation closes the top layer or the page', ({ signedIn: page, backend }) => testBackNavigation(createActions(page, backend), 'browser', () => page.evaluate(() => history.back())))
