import type { Page } from '@playwright/test'
import { expect, open, test, top } from '../fixtures'

const tab = (page: Page, text: string) => top(page).getByText(text, { exact: true })

test('combines the selected tab and dates in one request, updates the counts of all tabs, and clears the search when the user switches to another list', async ({ signedIn: page, backend }) => {
  // The requests that count the customers of each tab have another page size.
  const getListParams = () => backend.calls
    .filter(({ path, params }) => path === '/customer/list' && params.pageSize === 5)
    .map(({ params }) => params)
  const [first, second] = backend.store.customer.filter(({ is_enable, in_sea }) => is_enable === 1 && in_sea === 2)
  const now = new Date()
  const thisMonth = `${now.getFullYear()}-${String(now.getMonth() + 1).padStart(2, '0')}`
  for (const customer of [first, second])
    customer.created_at = `${thisMonth}-01 10:00:00`

  await open(page, '/packageGallery/TabbedList')
  await expect(tab(page, '全部(26)')).toBeVisible()
  await tab(page, '禁用(1)').click()
  await expect(top(page).getByText('共 1 条数据')).toBeVisible()
  expect(getListParams().at(-1)).toMatchObject({ is_enable: 2, pageNo: 1 })

  await tab(page, '本月').click()
  await expect(tab(page, '启用(2)')).toBeVisible()
  await expect(tab(page, '禁用(0)')).toBeVisible()
  expect(getListParams().at(-1)).toMatchObject({ is_enable: 2, created_at_start: `${thisMonth}-01` })
  await tab(page, '启用(2)').click()
  await expect(top(page).getByText(first.name)).toBeVisible()

  await tab(page, '按日期').click()
  await page.getByLabel('关闭').click()
  await expect(tab(page, '全部(26)')).toBeVisible()
  expect(getListParams().at(-1)).not.toHaveProperty('created_at_start')

  await top(page).locator('input').first().fill('昆山')
  await page.keyboard.press('Enter')
  await expect.poll(() => getListParams().at(-1)?.keyword).toBe('昆山')
  const requestCount = getListParams().length
  await top(page).getByText('我的客户').click()
  await top(page).getByText('公海客户').click()
  await expect(top(page).locator('input').first()).toHaveValue('')
  await expect(top(page).getByText(/^共/)).toBeVisible()
  expect(getListParams()).toHaveLength(requestCount)
  const poolRequests = backend.calls.filter(({ path, params }) => path === '/customer/sea_list' && params.pageSize === 5)
  expect(poolRequests.map(({ params }) => params.keyword)).toEqual([undefined])
})
