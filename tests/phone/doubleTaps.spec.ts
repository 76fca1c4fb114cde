import type { Locator, Page } from '@playwright/test'
import { expect, test } from './fixtures'

/** Taps the center of an element twice, 200 ms apart. */
async function doubleTap(page: Page, target: Locator) {
  const { x, y, width, height } = (await target.boundingBox())!
  for (let i = 0; i < 2; i++) {
    await page.touchscreen.tap(x + width / 2, y + height / 2)
    await page.waitForTimeout(200)
  }
}

test('ignores the second tap of a double tap if something else has appeared there', async ({ phone, page }) => {
  await phone.open('/packageSetting/MyMenu')
  const shortcuts = phone.top.getByLabel(/^移除/)
  await expect(shortcuts).toHaveCount(2)
  await doubleTap(page, shortcuts.first())
  await expect(shortcuts).toHaveCount(1)
  await phone.open('/packageSetting/Recommend')
  await doubleTap(page, phone.find('返回'))
  expect(await phone.routes()).toEqual(['pages/Index', 'packageSetting/MyMenu'])
})
