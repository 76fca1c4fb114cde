import type { Page } from '@playwright/test'
import type { Backend } from '../../backend'
import { expect, getParams, open, scrollTo, scrollToEnd, test, top } from '../fixtures'

const route = '/packageCRM/customer/List'

const cards = (page: Page) => top(page).getByText('客户编号', { exact: true })
const getListParams = (backend: Backend) => getParams(backend, '/customer/list')

async function openList(page: Page) {
  await open(page, route)
  await expect(cards(page)).not.toHaveCount(0)
}

async function searchFor(page: Page, text: string) {
  await top(page).locator('input').first().fill(text)
  await page.keyboard.press('Enter')
}

test('loads all pages, and offers a retry if one fails', async ({ signedIn: page, backend }) => {
  await openList(page)
  await expect(top(page).getByText('共 26 条数据')).toBeVisible()
  await expect(cards(page)).toHaveCount(5)

  backend.next('/customer/list', { cut: true })
  await scrollTo(page, 1e6)
  await top(page).getByText('重试').click()
  await expect(cards(page)).toHaveCount(10)

  await scrollToEnd(page)
  await expect(top(page).getByText('KH0001')).toBeVisible()
  expect(getListParams(backend).map(({ pageNo }) => pageNo)).toEqual([1, 2, 2, 3, 4, 5, 6])
})

test('always loads more rows when the end is visible, and only renders rows near the viewport', async ({ signedIn: page, backend }) => {
  const { customer } = backend.store
  for (let id = 1000; id < 1300; id++)
    customer.push({ ...customer[id % 20], id, code: `KH${id}` })
  await openList(page)
  const firstCard = top(page).locator('.card').first()
  const originalText = await firstCard.textContent()
  expect(await scrollToEnd(page)).toBe(0)
  expect(await cards(page).count()).toBeLessThan(30)

  await scrollTo(page, 1000)
  await scrollTo(page, 0)
  await expect(firstCard).toBeInViewport()
  expect(await firstCard.textContent()).toBe(originalText)
})

test('shows the results of the last search, even if an earlier response arrives later', async ({ signedIn: page, backend }) => {
  await openList(page)
  // `install` sets the time to 0 for a moment. A response in that moment would make the app repeat its next request.
  await page.waitForLoadState('networkidle')
  await page.clock.install()
  backend.next('/customer/list', { delay: 1500 })
  await searchFor(page, '苏州')
  await expect.poll(() => getListParams(backend).at(-1)?.keyword).toBe('苏州')
  // Enter starts a debounced search. While the clock is paused, it can't start, so the list never requests this text.
  await page.clock.pauseAt(Date.now() + 30_000)
  await searchFor(page, '昆山')
  await searchFor(page, '昆山瑞诚')
  await page.clock.resume()
  await expect(cards(page)).toHaveCount(1)
  await page.waitForTimeout(1500)
  await expect(cards(page)).toHaveCount(1)
  await expect(top(page).getByText('共 1 条数据')).toBeVisible()
  expect(getListParams(backend).map(({ keyword }) => keyword)).toEqual([undefined, '苏州', '昆山瑞诚'])

  // The backend stores phone numbers without spaces, so the app removes the spaces from a searched number.
  await searchFor(page, '137 1000 7919')
  await expect.poll(() => getListParams(backend).at(-1)?.keyword).toBe('13710007919')
  await searchFor(page, '没有这个客户')
  await expect(top(page).getByText('暂无数据')).toBeVisible()
  await top(page).getByLabel('清除').click()
  await expect(cards(page)).toHaveCount(5)
  await searchFor(page, '昆山瑞诚')
  await expect(cards(page)).toHaveCount(1)
  await top(page).locator('input').first().fill('')
  await expect(cards(page)).toHaveCount(5)
})

test('sorts the list, and keeps the order after a reload', async ({ signedIn: page, backend }) => {
  const getLastParams = () => getListParams(backend).at(-1)!
  await openList(page)
  await top(page).getByLabel('排序').click()
  await top(page).getByText('降序').nth(1).click()
  await top(page).getByText('确定').click()
  await expect.poll(getLastParams).toMatchObject({ sortField: 'updated_at', sortOrder: 'descend', pageNo: 1 })

  await page.reload()
  await expect(cards(page)).toHaveCount(5)
  expect(getLastParams()).toMatchObject({ sortField: 'updated_at', sortOrder: 'descend' })
  await top(page).getByLabel('排序').click()
  await top(page).getByText('重置').click()
  await expect.poll(getLastParams).not.toHaveProperty('sortField')
  await page.reload()
  await expect(cards(page)).toHaveCount(5)
  expect(getLastParams()).not.toHaveProperty('sortField')
})

test('filters the list, and shows all rows after a reset', async ({ signedIn: page, backend }) => {
  const searchInput = top(page).locator('input').first()
  await openList(page)
  // The user hasn't pressed Enter, but the filter applies the search text, too.
  await searchInput.fill('KH')
  await top(page).getByLabel('筛选').click()
  await top(page).getByText('禁用', { exact: true }).click()
  await top(page).getByText('确定', { exact: true }).click()
  await expect(cards(page)).toHaveCount(1)
  await expect(top(page).getByText('已禁用')).toBeVisible()
  expect(getListParams(backend).at(-1)).toMatchObject({ is_enable: 2, pageNo: 1, del: 2, keyword: 'KH' })

  await searchInput.fill('')
  await top(page).getByLabel('筛选').click()
  await top(page).getByText('重置', { exact: true }).click()
  await expect(cards(page)).toHaveCount(5)
  expect(getListParams(backend).at(-1)).not.toHaveProperty('is_enable')
  expect(getListParams(backend).at(-1)).not.toHaveProperty('keyword')
})

test('removes only the customer that another page has deleted, without a request', async ({ signedIn: page, backend }) => {
  await openList(page)
  const name = backend.store.customer.find(({ id }) => id === 25)!.name
  await expect(top(page).getByText(name)).toBeVisible()
  const requestCount = getListParams(backend).length
  await open(page, '/packageGallery/Lists')
  await top(page).getByText('客户 25 已删除').click()
  await top(page).getByText('设备 24 已删除').click()
  await page.goBack()
  await expect(top(page).getByText('共 25 条数据')).toBeVisible()
  await expect(top(page).getByText(name)).toHaveCount(0)
  expect(getListParams(backend)).toHaveLength(requestCount)

  // A colleague has deleted another customer. The list removes it after the user has tried to open it.
  const { customer } = backend.store
  const [deletedCustomer] = customer.splice(customer.findIndex(({ id }) => id === 24), 1)
  await top(page).getByText(deletedCustomer.name).click()
  await expect(top(page).getByText('当前页面数据不存在或者被删除')).toBeVisible()
  await page.goBack()
  await expect(top(page).getByText(deletedCustomer.name)).toHaveCount(0)
})
