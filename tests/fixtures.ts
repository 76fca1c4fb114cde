import { Buffer } from 'node:buffer'
import process from 'node:process'
import { test as base, expect } from '@playwright/test'
import type { BrowserContext, FileChooser, Locator, Page } from '@playwright/test'
import { loadEnv } from 'vite'
import { createBackend } from '../backend'
import type { Backend } from '../backend'
import { checkBuild } from './checkBuild'

export { expect }

/** Tests the built browser app. Each test has its own backend, whose records and responses it can change. */
export const test = base.extend<{ build: string, backend: Backend, address: string, signedIn: Page }>({
  build: [process.env.H5_DIR || 'dist/build/h5', { option: true }],
  backend: async ({ build }, use, test) => {
    checkBuild(build)
    const backendLog: string[] = []
    const backend = createBackend({
      salt: loadEnv('test', process.cwd(), 'VITE_').VITE_REQUEST_SALT,
      password: 'demo-password',
      staticDir: build,
      print: line => backendLog.push(line),
    })
    await use(backend)
    if (test.status !== test.expectedStatus) {
      const lastRequests = backend.calls.slice(-20).map(({ path }) => path).join(' ')
      console.log(`${test.title}\n  last requests: ${lastRequests}\n  backend log: ${backendLog.join('; ') || 'empty'}`)
    }
    await backend.close()
  },
  address: async ({ backend }, use) => use(await backend.listen(0)),
  /** The home page, signed in as the first user of the backend. */
  signedIn: async ({ page, address, backend }, use) => {
    await page.goto(address)
    await signIn(page, backend.account)
    await expect(page.getByText('知识库').first()).toBeVisible()
    await use(page)
  },
})

export async function signIn(page: Page, { mobile, password }: Backend['account']) {
  await page.locator('uni-input', { hasText: '请输入手机号' }).locator('input').fill(mobile)
  await page.locator('uni-input', { hasText: '请输入密码' }).locator('input').fill(password)
  await page.getByText('我已阅读并同意').click()
  await page.getByText('立即登录').click()
}

/**
 * Simulates the service that finds the position of an address. Like the real one, it only accepts JSONP requests from
 * other websites.
 */
export function answerAddresses(context: BrowserContext, findResponse: (address: string | null) => object) {
  return context.route('https://apis.map.qq.com/ws/**', (route) => {
    const { searchParams } = new URL(route.request().url())
    const response = JSON.stringify(findResponse(searchParams.get('address')))
    const callback = searchParams.get('output') === 'jsonp' && searchParams.get('callback')
    return route.fulfill(callback
      ? { contentType: 'application/javascript', body: `${callback}&&${callback}(${response})` }
      // Without this header, Playwright would allow all websites to read the response.
      : { headers: { 'access-control-allow-origin': 'https://map.qq.com' }, contentType: 'application/json', body: response })
  })
}

/** Converts the IDs in responses to strings, as some backends send them. In category trees, the key of the ID is `value`. */
export function sendStringIds(page: Page) {
  return page.route('**/api/**', async (route) => {
    const response = await route.fetch()
    await route.fulfill({ response, body: (await response.text()).replace(/"((?:\w+_)?id|value)":(\d+)/g, '"$1":"$2"') })
  })
}

/** Opens a page by changing the URL, like a link. The previous page stays open below it. */
export async function open(page: Page, route: string) {
  await page.evaluate((hash) => { location.hash = hash }, route)
}

export const homeUrl = /#\/$|pages\/Index/

/** The current page. The pages below it are hidden, but stay in the document. */
export const top = (page: Page) => page.locator('uni-page:visible').last()

/** Scroll area of the current list. */
const scrollArea = (page: Page) => top(page).locator('.uni-scroll-view:visible:has(> .uni-scroll-view-content .list-foot)')

export function scrollTo(page: Page, position: number) {
  return scrollArea(page).evaluate((area, position) => area.scrollTo(0, position), position)
}

/**
 * Scrolls down until the list has loaded all rows. Returns how many times the list loaded no rows within 10 seconds
 * although its end was visible.
 */
export function scrollToEnd(page: Page) {
  return scrollArea(page).evaluate(async (area) => {
    let stops = 0
    while (!area.textContent!.includes('没有更多了')) {
      const height = area.scrollHeight
      area.scrollTo(0, height)
      for (let waits = 0; waits < 1000 && area.scrollHeight === height; waits++)
        await new Promise(resolve => setTimeout(resolve, 10))
      if (area.scrollHeight === height) {
        stops++
        area.scrollTo(0, 0)
        await new Promise(resolve => setTimeout(resolve, 300))
      }
    }
    return stops
  })
}

/** The topmost sheet on the current page. */
export const sheet = (page: Page) => top(page).locator('.popup-content:visible').last()

/**
 * Selects an option in the picker that is opening, and confirms. Without `option`, it confirms the initial selection.
 */
export async function chooseOnWheel(page: Page, option?: string) {
  // While the sheet slides in, a tap would hit another row.
  await expect(sheet(page)).toBeInViewport({ ratio: 0.99 })
  if (option)
    await sheet(page).getByText(option, { exact: true }).click()
  await sheet(page).getByText('确定').click()
}

/**
 * Drags a finger across the screen while the thumb that holds the phone rests at the edge. The thumb moves slightly, but
 * must not affect the finger.
 */
async function drag(page: Page, [start, ...stops]: { x: number, y: number }[]) {
  const cdpSession = await page.context().newCDPSession(page)
  // Fixed timestamps, so that the speed of the finger doesn't depend on the machine.
  let timestamp = Date.now() / 1000
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number, y: number, id: number }[]) =>
    cdpSession.send('Input.dispatchTouchEvent', { type, touchPoints, timestamp: timestamp += 0.016 })
  await touch('touchStart', { x: 8, y: 200, id: 0 })
  await touch('touchStart', { ...start, id: 1 })
  for (const [i, stop] of stops.entries())
    await touch('touchMove', { x: 9 - i % 2, y: 200, id: 0 }, { ...stop, id: 1 })
  await touch('touchEnd', { ...stops.at(-1)!, id: 1 })
  await touch('touchEnd')
}

/**
 * Drags a picker column by a number of rows. If `quick` is set, the column keeps scrolling after the finger is
 * released.
 */
export async function turnWheel(page: Page, column: Locator, rows: number, { rowHeight = 44, quick = false } = {}) {
  await column.click({ trial: true })
  const box = (await column.boundingBox())!
  const distance = -rows * rowHeight
  const stops = quick ? [0.3, 0.6, 1] : [0.2, 0.4, 0.6, 0.8, 1]
  // The finger rests before it is released, so that the column stops there.
  const restingMoves = quick ? [] : [1, 0, 1, 0, 1, 0]
  const offsets = [0, ...stops.map(part => distance * part), ...restingMoves.map(jitter => distance + jitter)]
  await drag(page, offsets.map(offset => ({ x: box.x + box.width / 2, y: box.y + box.height / 2 + offset })))
}

/**
 * Taps a position twice. The second tap hits whatever is there 60 ms later. The timer runs in the page, so that the
 * delay doesn't depend on the machine.
 */
export function doubleTap(page: Page, x: number, y: number) {
  return page.evaluate(([x, y]) => {
    const tap = () => (document.elementFromPoint(x, y) as HTMLElement).click()
    tap()
    setTimeout(tap, 60)
  }, [x, y])
}

/** Draws a signature with a finger, from one side of the canvas to the other. */
export async function sign(page: Page, canvas = top(page).locator('uni-canvas')) {
  const { x, y, width } = (await canvas.boundingBox())!
  await drag(page, Array.from({ length: 21 }, (_, step) => ({ x: x + 60 + step * (width - 120) / 20, y: y + 60 + (step % 2) * 80 })))
}

/** Returns the number of opaque pixels in an image. */
export function ink(page: Page, url: string) {
  return page.evaluate(async (url) => {
    const image = await createImageBitmap(await (await fetch(url)).blob())
    const canvasContext = new OffscreenCanvas(image.width, image.height).getContext('2d')!
    canvasContext.drawImage(image, 0, 0)
    return canvasContext.getImageData(0, 0, image.width, image.height).data.filter((value, index) => index % 4 === 3 && value > 128).length
  }, url)
}

/** Returns the text of the QR code in an image, or undefined if there is none. */
export async function scan(page: Page, imageFile: Buffer): Promise<string | undefined> {
  await page.addScriptTag({ path: 'node_modules/@zxing/browser/umd/zxing-browser.min.js' })
  return page.evaluate(async (content) => {
    const reader = new (window as any).ZXingBrowser.BrowserQRCodeReader()
    const result = await reader.decodeFromImageUrl(`data:image/png;base64,${content}`).catch(() => {})
    return result?.getText()
  }, imageFile.toString('base64'))
}

/** Touches an element for one second. */
export async function holdDown(page: Page, target: Locator) {
  await target.click({ trial: true })
  const box = (await target.boundingBox())!
  const cdpSession = await page.context().newCDPSession(page)
  await cdpSession.send('Input.dispatchTouchEvent', {
    type: 'touchStart',
    touchPoints: [{ x: box.x + box.width / 2, y: box.y + box.height / 2 }],
  })
  await page.waitForTimeout(1000)
  await cdpSession.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

/** PNG image with one pixel. */
export const pixel = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
)

/** Selects files in the dialog that `openChooser` opens. */
export async function selectFiles(openChooser: () => Promise<void>, page: Page, files: Parameters<FileChooser['setFiles']>[0]) {
  const chooser = page.waitForEvent('filechooser')
  await openChooser()
  await (await chooser).setFiles(files)
}

/** Uploads a screenshot of the payment on the payment page for customers. */
export async function addVoucher(page: Page) {
  await selectFiles(() => tap(page, '上传支付凭证'), page, { name: 'paid.png', mimeType: 'image/png', buffer: pixel })
  await expect(top(page).locator('uni-image img[src*="/files/"]')).toBeAttached()
}

export const createVideo = (name: string) => ({ name, mimeType: 'video/mp4', buffer: Buffer.from(name) })

/** The last element with exactly this text on the current page, usually a button. */
export const button = (page: Page, text: string) => top(page).getByText(text, { exact: true }).last()

/** Taps the last element with exactly this text on the current page. */
export const tap = (page: Page, text: string) => button(page, text).click()

/** The last visible element with exactly this text, on the current page or in a dialog above it. */
export const findVisible = (page: Page, text: string) => page.getByText(text, { exact: true }).locator('visible=true').last()
export const tapVisible = (page: Page, text: string) => findVisible(page, text).click()

/** Form row that contains this text. */
export const field = (page: Page, text: string) => top(page).locator('.form-row', { hasText: text })
/** Input in a form row that contains this text. */
export const fieldInput = (page: Page, text: string) => field(page, text).locator('input, textarea').first()
/** Form row with exactly this title. */
export function fieldByTitle(page: Page, title: string) {
  return top(page).getByText(title, { exact: true }).first().locator('xpath=ancestor-or-self::uni-text/../..')
}

/** Opens the picker of an empty field, and selects an option. Without `option`, it confirms the initial selection. */
export async function selectOption(row: Locator, option?: string) {
  await row.getByText('请选择').click()
  await chooseOnWheel(row.page(), option)
}

/** Simulates that the user returns to the app from another app or browser tab. */
export const returnToApp = (page: Page) => page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))

/** Returns the parameters of all requests to this path. */
export const getParams = ({ calls }: Backend, path: string) => calls.filter(call => call.path === path).map(({ params }) => params)
