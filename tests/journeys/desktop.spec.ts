import type { Page } from '@playwright/test'
import { expect, field, open, sheet, test, top } from '../fixtures'

test.use({ hasTouch: false, viewport: { width: 1280, height: 800 } })

async function drag(page: Page, start: { x: number, y: number }, distanceX: number, distanceY: number) {
  await page.mouse.move(start.x, start.y)
  await page.mouse.down()
  await page.mouse.move(start.x + distanceX, start.y + distanceY, { steps: 8 })
  // The mouse rests before the button is released. Otherwise, picker columns keep scrolling.
  await page.waitForTimeout(60)
  await page.mouse.move(start.x + distanceX, start.y + distanceY + 1)
  await page.mouse.up()
}

test('users can sign, scroll the days sideways and turn picker columns with the mouse', async ({ signedIn: page }) => {
  await open(page, '/packageGallery/Fields')
  await top(page).getByText('点击此处签字').click()
  const { x, y } = (await top(page).locator('canvas').boundingBox())!
  await drag(page, { x: x + 40, y: y + 40 }, 200, 100)
  await expect(top(page).getByText('请在此处签字')).toBeHidden()
  await top(page).getByText('确定').click()
  await expect(page).toHaveURL(/Fields/)

  await open(page, '/packagePlanDevice/inspectionTask/List')
  const today = top(page).getByText('今', { exact: true })
  await expect(today).toBeInViewport()
  await today.click({ trial: true })
  const startPosition = (await today.boundingBox())!
  await drag(page, startPosition, -200, 0)
  await expect.poll(async () => (await today.boundingBox())!.x).toBeCloseTo(startPosition.x - 200, -1)

  await open(page, '/packageCRM/contract/Edit')
  await field(page, '交货日期').getByText('请选择').click()
  await expect(sheet(page)).toBeInViewport({ ratio: 0.99 })
  const year = new Date().getFullYear()
  await drag(page, (await sheet(page).getByText(`${year}年`).boundingBox())!, 0, 88)
  await page.waitForTimeout(500)
  await sheet(page).getByText('确定').click()
  await expect(field(page, '交货日期')).toContainText(String(year - 2))
})

test('the help page stays aligned with the page around it while the window gets wider', async ({ signedIn: page, address }) => {
  await open(page, `/packageSetting/Helper?url=${encodeURIComponent(`${address}/help/`)}`)
  const getLeft = async (selector: string) => (await page.locator(selector).last().boundingBox())!.x
  for (const width of [1100, 1920]) {
    await page.setViewportSize({ width, height: 800 })
    await expect.poll(async () => await getLeft('body > iframe') - await getLeft('uni-page:visible')).toBe(0)
  }
})
