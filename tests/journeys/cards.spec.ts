import { expect, open, test, top } from '../fixtures'

test('opens the parcel tracking when the user taps a tracking number, and the record when the user taps another line of a card', async ({ signedIn: page, backend }) => {
  await open(page, '/packageGallery/Cards')
  backend.next('/field/get_express_trace', { status: 500, body: '' })
  await top(page).getByText('SF1390000000001').click()
  await expect(page).toHaveURL(/ExpressTrace\?order=SF1390000000001/)
  await top(page).getByText('重试').click()
  await expect(top(page).getByText('查看快递轨迹(顺丰速运SF1390000000001)')).toBeVisible()
  await expect(top(page).getByText(/^快件/).first()).toContainText('已签收')
  await page.goBack()

  await top(page).getByText('联系人').first().click()
  await expect(page).toHaveURL(/packageGallery\/index\?id=7&type=0$/)
})

test('renders more production steps each time the user scrolls to their end', async ({ signedIn: page }) => {
  await open(page, '/packageGallery/Cards')
  const crafts = top(page).locator('.card-craft')
  const scrollArea = top(page).locator('.card-crafts .uni-scroll-view').last()
  await expect(crafts).toHaveCount(5)
  for (const count of [10, 12]) {
    // The framework reports the end of a scroll area at most five times a second.
    await page.waitForTimeout(300)
    await scrollArea.evaluate(element => element.scrollTo(1e5, 0))
    await expect(crafts).toHaveCount(count)
  }
})

test('submits all tags, including the one that the user is still typing', async ({ signedIn: page }) => {
  await open(page, '/packageGallery/DetailFrame')
  await top(page).getByLabel('删除主轴').click()
  await top(page).getByText('+ 新标签').click()
  await top(page).locator('input').fill('停机')
  await page.keyboard.press('Enter')
  await top(page).getByText('+ 新标签').click()
  await top(page).locator('input').fill('夜班')
  await top(page).getByText('提交', { exact: true }).click()
  await expect(top(page).locator('.frame-event')).toHaveText(/^\{"tag_list":\["异响",".*","停机","夜班"\]\}$/)

  await top(page).getByLabel('更多').click()
  await top(page).getByText('修改').click()
  await expect(top(page).locator('.frame-event')).toHaveText('edit')
})
