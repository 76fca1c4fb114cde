import type { Locator, Page } from '@playwright/test'
import { doubleTap, expect, open, returnToApp, test, top, turnWheel } from '../fixtures'

function field(page: Page, title: string) {
  return top(page).locator(`xpath=.//uni-text[normalize-space()="${title}"]/following::uni-view[contains(@class, "row w-full")]`).first()
}
const findAllVisible = (page: Page, text: string) => page.getByText(text, { exact: true }).locator('visible=true')
const inSheet = (page: Page, text: string) => page.locator('.popup-content:visible').getByText(text, { exact: true })
const tap = (page: Page, text: string) => inSheet(page, text).last().click()

function dragColumn(page: Page, columnIndex: number, rows: number, options?: Parameters<typeof turnWheel>[3]) {
  return turnWheel(page, page.locator('uni-picker-view-column:visible').nth(columnIndex), rows, options)
}

/**
 * Prepares a tap on a button: it follows 30 ms after the next drag, while the picker column is still scrolling. The
 * timer runs in the page, so that the delay doesn't depend on the machine.
 */
function tapWhileScrolling(page: Page, text: string) {
  return inSheet(page, text).last().evaluate((button) => {
    window.addEventListener('touchend', () => setTimeout(() => (button as HTMLElement).click(), 30), { once: true, capture: true })
  })
}

/** Taps an element twice. The second tap hits whatever is at this position when the sheet starts to slide in. */
async function doubleTapOpener(opener: Locator) {
  await opener.evaluate(() => window.addEventListener('click', ({ clientX, clientY }) => {
    window.addEventListener('animationstart', () => (document.elementFromPoint(clientX, clientY) as HTMLElement).click(), { once: true })
  }, { once: true, capture: true }))
  await opener.click()
}

async function submit(page: Page) {
  await findAllVisible(page, '提交').click()
  return JSON.parse((await top(page).locator('.picker-sent').textContent())!)
}

test.beforeEach(async ({ signedIn }) => {
  await open(signedIn, '/packageGallery/Pickers')
  await expect(top(signedIn).getByText('由页面打开')).toBeVisible()
})

test('each sheet closes by its overlay, its cancel button and back navigation, and can be opened again', async ({ signedIn: page }) => {
  test.slow()
  const sheets: [opener: string, title: string, cancel?: string][] = [
    ['服务组', '请选择服务组', '取消'],
    ['标签', '请选择标签'],
    ['跟进时间', '请选择跟进时间', '取消'],
    ['交付日期', '请选择交付日期', '取消'],
    ['地区', '请选择地区', '取消'],
    ['知识分类', '请选择分类', '取消'],
    ['部门', '服务部', '取消'],
    ['联系人', '请选择联系人', '取消'],
    ['客户标签', '客户标签'],
    ['日期范围', '请选择范围'],
  ]
  for (const [opener, title, cancel] of sheets) {
    const closeActions = [
      // The second tap of a double tap must not open the field below the sheet.
      () => doubleTap(page, 180, 120),
      () => cancel ? tap(page, cancel) : page.getByLabel('关闭').locator('visible=true').click(),
      () => page.goBack(),
    ]
    const isField = !['联系人', '客户标签', '日期范围'].includes(opener)
    const previousCount = await findAllVisible(page, title).count()
    for (const close of closeActions) {
      await doubleTapOpener(isField ? field(page, opener) : top(page).getByText(opener, { exact: true }).first())
      // Wait until the sheet has slid in.
      await inSheet(page, title).first().click({ trial: true })
      await expect(findAllVisible(page, title), opener).toHaveCount(previousCount + 1)
      await close()
      await expect(findAllVisible(page, title), opener).toHaveCount(previousCount)
    }
  }
  await expect(page).toHaveURL(/packageGallery\/Pickers/)
})

test('submits the options that the user has selected', async ({ signedIn: page }) => {
  await field(page, '服务组').click()
  await tap(page, '华北服务组')
  await tap(page, '确定')
  await expect(field(page, '服务组')).toContainText('华北服务组')

  await field(page, '标签').click()
  await tap(page, '年度保养')
  await tap(page, '出口')
  await tap(page, '确认')
  await expect(field(page, '标签')).toContainText('年度保养,出口')

  await field(page, '跟进时间').click()
  await dragColumn(page, 1, -1)
  await dragColumn(page, 3, 2)
  await tap(page, '确定')
  await expect(field(page, '跟进时间')).toContainText('2024-04-06 09时')

  await field(page, '地区').click()
  await dragColumn(page, 0, 2)
  await dragColumn(page, 1, 3)
  await dragColumn(page, 2, 1)
  // The user switches to another app and returns.
  await returnToApp(page)
  await tap(page, '确定')
  await expect(field(page, '地区')).toContainText('江苏省-苏州市-吴中区')

  await field(page, '知识分类').click()
  await dragColumn(page, 0, 1)
  await dragColumn(page, 1, 2)
  await tap(page, '确定')
  await expect(field(page, '知识分类')).toContainText('服务部/维修组')

  await field(page, '部门').click()
  await tap(page, '服务部')
  await tap(page, '维修组')
  await tap(page, '夜班')
  await expect(field(page, '部门')).toContainText('服务部/维修组/夜班')

  expect(await submit(page)).toEqual({
    team: 3,
    tags: ['2', '4'],
    time: '2024-04-06 09:08',
    visit: '',
    day: '',
    region: [320000, 320500, 320506],
    category: [1, 12, 0],
    department: [1, 12, 122],
  })

  await field(page, '地区').getByLabel('清除').click()
  await field(page, '跟进时间').getByLabel('清除').click()
  await field(page, '部门').click()
  await inSheet(page, '维修组').first().click()
  await tap(page, '取消')
  expect(await submit(page)).toMatchObject({ region: null, time: null, department: [1] })
})

test('shows the selected option on a page that the browser has translated', async ({ signedIn: page }) => {
  // Like Chrome, replaces each text with an element.
  await page.evaluate(() => {
    const texts = [...document.querySelectorAll('uni-page *')]
      .flatMap(({ childNodes }) => [...childNodes])
      .filter(node => node instanceof Text && node.data.trim())
    texts.forEach(text => (text as Text).replaceWith(Object.assign(document.createElement('font'), { textContent: text.textContent })))
  })
  await field(page, '服务组').click()
  await tap(page, '华北服务组')
  await tap(page, '确定')
  await expect(field(page, '服务组')).toContainText('华北服务组')
})

test('selects the row at which a column stops if the user confirms while it scrolls', async ({ signedIn: page }) => {
  await field(page, '跟进时间').click()
  await tapWhileScrolling(page, '确定')
  await dragColumn(page, 0, 2, { quick: true })
  await expect(findAllVisible(page, '请选择跟进时间')).toHaveCount(0)
  const year = Number((await field(page, '跟进时间').textContent())!.slice(0, 4))
  expect(year).toBeGreaterThan(2025)
  expect((await submit(page)).time).toBe(`${year}-05-06 07:08`)
})

test('selects the rows at which two columns stop if the user confirms while both scroll', async ({ signedIn: page }) => {
  // `expectedText` excludes the initial day and hour, because both columns have moved.
  const sheets = [
    { opener: field(page, '跟进时间'), rowHeight: 44, expectedText: /^2024-05-(?!06)\d\d (?!07)\d\d时/ },
    { opener: findAllVisible(page, '时刻范围'), rowHeight: 35, expectedText: /"startTime":"2024-02-(?!10)\d\d (?!08)\d\d:30:00"/ },
  ]
  for (const { opener, rowHeight, expectedText } of sheets) {
    await opener.click()
    await dragColumn(page, 2, 1, { rowHeight, quick: true })
    // The user taps repeatedly until the sheet closes.
    await inSheet(page, '确定').last().evaluate((button: HTMLElement) => {
      window.addEventListener('touchend', () => {
        const timer = setInterval(() => button.closest('.popup-leaving') ? clearInterval(timer) : button.click(), 30)
      }, { once: true, capture: true })
    })
    await dragColumn(page, 3, 2, { rowHeight, quick: true })
    await expect(page.locator('.popup-content')).toHaveCount(0)
    await expect(top(page).getByText(expectedText).first()).toBeVisible()
  }
})

test('emits both ends of a range, and resets them to the configured values', async ({ signedIn: page }) => {
  const emittedValue = top(page).locator('.picker-results')
  await findAllVisible(page, '时刻范围').click()
  await tapWhileScrolling(page, '确定')
  await dragColumn(page, 0, 3, { rowHeight: 35, quick: true })
  await expect(emittedValue, 'when the column has stopped').toContainText(/"startTime":"20(?!24)\d\d-02-10/)
  await expect(page.locator('.popup-content')).toHaveCount(0)
  await findAllVisible(page, '时刻范围').click()
  await tap(page, '重置')
  await dragColumn(page, 2, 1, { rowHeight: 35 })
  await dragColumn(page, 9, -2, { rowHeight: 35 })
  await page.waitForTimeout(1000)
  await tap(page, '确定')
  await expect(emittedValue).toContainText('"startTime":"2024-02-11 08:30:00","endTime":"2024-02-12 15:00:00"')

  await findAllVisible(page, '钟点范围').click()
  await dragColumn(page, 0, 1, { rowHeight: 35 })
  await tap(page, '重置')
  await dragColumn(page, 1, 1, { rowHeight: 35 })
  await page.waitForTimeout(1000)
  await tap(page, '确定')
  await expect(emittedValue).toContainText('"startTime":"2024-02-10 08:31:00","endTime":"2024-02-10 17:00:00"')
})

test('shows the initial region even if the regions load late or after a failure', async ({ signedIn: page, backend }) => {
  const initialRegion = top(page).locator('.picker-filled').locator('uni-view.row.w-full', { hasText: '昆山市' })
  await expect(initialRegion).toBeVisible()
  await page.evaluate(() => [localStorage, sessionStorage].forEach(storage => storage.removeItem('regionTree')))
  backend.next('/region/tree', { status: 500, body: '' })
  const response = page.waitForResponse('**/region/tree')
  await page.reload()
  await response
  await expect(field(page, '地区')).toBeVisible()
  await expect(initialRegion).toHaveCount(0)

  backend.next('/region/tree', { delay: 1500 })
  await top(page)
    .locator('.picker-filled')
    .locator('xpath=.//uni-text[normalize-space()="地区"]/following::uni-view[contains(@class, "row w-full")]')
    .first()
    .click()
  await expect(inSheet(page, '昆山市')).toBeVisible()
  await tap(page, '确定')
  await expect(initialRegion).toContainText('江苏省-苏州市-昆山市')
})
