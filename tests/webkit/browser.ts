import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { writeFileSync } from 'node:fs'
import { createServer } from 'node:net'
import type { AddressInfo } from 'node:net'
import process from 'node:process'
import { test as base, expect } from '../fixtures'

/**
 * Runs tests in WebKit, the engine of iPhones. It is controlled through its own WebDriver, because Playwright only
 * supports a WebKit build that would have to be downloaded.
 */
export const test = base.extend<{ iphone: Awaited<ReturnType<typeof openBrowser>> }>({
  iphone: async ({}, use, info) => {
    const port = await findFreePort()
    const screen = spawn('Xvfb', ['-displayfd', '3'], { stdio: ['ignore', 'ignore', 'ignore', 'pipe'] })
    const [display] = await once(screen.stdio[3]!, 'data')
    const driver = spawn('WebKitWebDriver', [`--port=${port}`], {
      detached: true,
      stdio: 'ignore',
      // WebKit's sandbox doesn't start inside a container. The browser only opens the app under test.
      env: { ...process.env, DISPLAY: `:${String(display).trim()}`, WEBKIT_DISABLE_SANDBOX_THIS_IS_DANGEROUS: '1' },
    })
    try {
      const browser = await openBrowser(`http://127.0.0.1:${port}`)
      await use(browser)
      if (info.status !== info.expectedStatus)
        writeFileSync(info.outputPath('screenshot.png'), await browser.screenshot(), 'base64')
    }
    finally {
      // Ends the whole process group, including the browser.
      process.kill(-driver.pid!)
      screen.kill()
    }
  },
})

async function findFreePort() {
  const server = createServer()
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve))
  const { port } = server.address() as AddressInfo
  await new Promise(resolve => server.close(resolve))
  return port
}

const userAgent = 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_5 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/17.5 Mobile/15E148 Safari/604.1'

/**
 * Runs in the page. Finds the last visible element with exactly this text, or the input with this placeholder.
 * `position` is undefined while the element can't be tapped.
 */
function findInPage(text: string, isField: boolean) {
  const matches = [...document.querySelectorAll('body *')].filter(({ childNodes }) =>
    [...childNodes].some(node => node.nodeType === Node.TEXT_NODE && node.textContent!.trim() === text))
  const [match] = matches.filter(element => element.getClientRects().length).slice(-1)
  const element = isField ? match?.closest('uni-input, uni-textarea')!.querySelector('input, textarea') : match
  if (!element)
    return
  element.scrollIntoView({ block: 'nearest' })
  const { x, y, width, height } = element.getBoundingClientRect()
  const sheet = element.closest('.popup')
  const isCovered = document.elementFromPoint(x + width / 2, y + height / 2)?.closest('.popup') !== sheet
  // On a slow machine, a sheet that slides in may seem to stand still, and a tap would hit another row.
  const isMoving = Boolean(sheet?.getAnimations({ subtree: true }).length)
  return { element, position: isCovered || isMoving ? undefined : [x, y].join() }
}

async function openBrowser(driver: string) {
  async function command<Result>(method: 'GET' | 'POST', path: string, body?: object): Promise<Result> {
    const response = await fetch(driver + path, { method, body: body && JSON.stringify(body) })
    const { value } = await response.json()
    if (!response.ok)
      throw new Error(`${path}: ${value.error} ${value.message}`)
    return value
  }

  await expect(() => command('GET', '/status')).toPass()
  const { sessionId } = await command<{ sessionId: string }>('POST', '/session', {
    capabilities: { alwaysMatch: { 'webkitgtk:browserOptions': { args: ['--automation', `--user-agent=${userAgent}`] } } },
  })
  const session = `/session/${sessionId}`
  await command('POST', `${session}/window/rect`, { width: 375, height: 812 })

  const run = <Result, Args extends unknown[]>(script: (...scriptArgs: Args) => Result, ...args: Args) =>
    command<Result>('POST', `${session}/execute/sync`, { script: `return (${script})(...arguments)`, args })

  /** Waits until the element can be tapped, because sheets slide in and out. */
  async function find(text: string, isField = false) {
    let found: ReturnType<typeof findInPage>
    await expect.poll(async () => {
      const lastPosition = found?.position
      found = await run(findInPage, text, isField)
      return Boolean(found?.position) && found!.position === lastPosition
    }, { message: text, intervals: [100] }).toBe(true)
    return found!.element
  }
  const sendToElement = async (element: object, action: string, body: object = {}) =>
    command('POST', `${session}/element/${Object.values(element)[0]}/${action}`, body)

  return {
    run,
    open: (url: string) => command('POST', `${session}/url`, { url }),
    goBack: () => command('POST', `${session}/back`, {}),
    /** Returns the visible text. */
    // eslint-disable-next-line unicorn/prefer-dom-node-text-content -- textContent includes hidden text
    text: () => run(() => document.body.innerText),
    screenshot: () => command<string>('GET', `${session}/screenshot`),
    windows: () => command<string[]>('GET', `${session}/window/handles`),
    /** Taps the position of the element, so that an element that covers it would get the tap. */
    async tap(text: string) {
      const actions = [
        { type: 'pointerMove', origin: await find(text), x: 0, y: 0 },
        { type: 'pointerDown', button: 0 },
        { type: 'pointerUp', button: 0 },
      ]
      await command('POST', `${session}/actions`, { actions: [{ type: 'pointer', id: 'finger', actions }] })
    },
    type: async (placeholder: string, text: string) => sendToElement(await find(placeholder, true), 'value', { text }),

    /** Taps a button that opens the file chooser, and selects a file. */
    async upload(text: string, path: string) {
      // Prevents the file chooser from opening, because the driver would close it immediately.
      await run(() => { HTMLInputElement.prototype.click = () => {} })
      await this.tap(text)
      const input = await command<object>('POST', `${session}/element`, { using: 'css selector', value: 'input[type=file]' })
      await sendToElement(input, 'value', { text: path })
    },
  }
}
