import { Buffer } from 'node:buffer'
import { readFileSync } from 'node:fs'
import { resolve } from 'node:path'
import { runInNewContext } from 'node:vm'
import type { Page } from '@playwright/test'
import { build } from 'vite'
import type { Backend } from '../../backend'

declare global {
  interface Window { device: any }
}

export type System = 'Android' | 'iOS'

const buildFolder = 'dist/build/app'

/**
 * Removes "file://" from a script of the framework, so that it requests local files, such as photos, from the test's
 * address. The `/_doc/` route below returns them.
 */
const toScriptResponse = (body: string) => ({ body: body.replaceAll('"file://"', '""'), contentType: 'text/javascript; charset=utf-8' })

/** Names of JavaScript's own globals, without those that the phone's engine lacks or `device/start.js` provides. */
const languageGlobals: string[] = runInNewContext('Object.getOwnPropertyNames(globalThis)')
  .filter((name: string) => !['Intl', 'WebAssembly', 'globalThis', 'console'].includes(name))

/** Bundles the framework's service layer, which is part of the native app on a phone. */
export async function bundleFramework() {
  const result = await build({
    configFile: false,
    logLevel: 'error',
    resolve: { alias: { vue: resolve('node_modules/@dcloudio/uni-app-vue/dist/vue.runtime.esm.prod.js') } },
    define: { 'process.env.NODE_ENV': '"production"', 'process.env.UNI_AUTOMATOR_WS_ENDPOINT': '""' },
    build: { write: false, minify: false, lib: { entry: resolve('tests/phone/framework.js'), name: 'framework', formats: ['iife'] } },
  })
  return (result as { output: { code: string }[] }[])[0].output[0].code
}

/** Runs the phone app in a browser page, on the simulated phone in `device/`. */
export async function startPhone(page: Page, address: string, framework: string, system: System) {
  const faults: string[] = []
  // The framework requests a style sheet for every page, even if there is none, and Chromium warns about touch
  // listeners.
  const ignoredMessages = /\.css$|Unable to preventDefault/
  page.on('console', (message) => {
    const text = `${message.text()} ${message.location().url}`
    if ((message.type() === 'error' || text.startsWith('unknown call')) && !ignoredMessages.test(text))
      faults.push(text)
  })
  page.on('pageerror', error => faults.push(error.stack ?? error.message))

  await page.route(`${address}/device/*`, (route) => {
    const name = new URL(route.request().url()).pathname.split('/').pop()!
    return route.fulfill(name === 'framework.js' ? toScriptResponse(framework) : { path: resolve('tests/phone/device', name) })
  })
  await page.route(`${address}/uni-app-view.umd.js`, route =>
    route.fulfill(toScriptResponse(readFileSync(`${buildFolder}/uni-app-view.umd.js`, 'utf8'))))
  await page.route(`${address}/_doc/**`, async (route) => {
    const content: string | undefined = await page.evaluate(path => window.device.getContent(path), route.request().url())
    return route.fulfill(content
      ? { body: Buffer.from(content.split(',')[1], 'base64'), contentType: content.split(/[:;]/)[1] }
      : { status: 404 })
  })
  await page.addInitScript(() => {
    const id = (window.frameElement as HTMLElement | null)?.dataset.window
    if (id)
      Object.assign(window, { plus: window.parent.device.createPlus(id) })
  })

  async function start(savedState = { storage: [], files: [] }) {
    await page.goto(`${address}/device/index.html`)
    await page.evaluate(options => window.device.start(options), { system, languageGlobals, savedState })
  }

  /** The current page, for Playwright's locators. */
  const top = page.frameLocator('iframe[data-top]')
  /** The last visible element with this text or label. */
  const find = (text: string) =>
    top.getByText(text, { exact: true }).or(top.getByLabel(text, { exact: true })).locator('visible=true').last()
  /** Form row with this title, or another input with this placeholder. */
  const field = (title: string) => top.locator('.form-row, uni-input, uni-textarea', { hasText: title }).locator('visible=true').first()
  /** Waits for the animation of a page or sheet. Earlier taps would miss their target. */
  const waitForAnimation = () => page.waitForTimeout(600)

  const phone = {
    page,
    top,
    find,
    field,
    /**
     * Script errors, missing files, and calls that `device/` doesn't simulate. The test fails if there are any at the
     * end.
     */
    faults,
    tap: (text: string) => find(text).tap(),
    fill: (title: string, value: string) => field(title).locator('input, textarea').first().fill(value),
    /** Selects an option in the picker that is opening, and confirms. */
    async choose(option?: string) {
      await waitForAnimation()
      if (option)
        await phone.tap(option)
      await phone.tap('确定')
      await waitForAnimation()
    },
    /** Returns the routes of the open pages. The current one is last. */
    routes: (): Promise<string[]> =>
      page.evaluate(() => window.device.app?.getCurrentPages().map(({ route }: { route: string }) => route) ?? []),
    async waitForRoute(route: string) {
      await page.waitForFunction(route => window.device.app?.getCurrentPages().slice(-1)[0]?.route === route, route)
      await waitForAnimation()
    },
    async open(route: string) {
      await page.evaluate(url => new Promise((success, fail) => window.device.app.uni.navigateTo({ url, success, fail })), route)
      await waitForAnimation()
    },
    /** Taps a tab at the bottom. */
    tab: (text: string) => page.locator('#tabs').getByText(text).tap(),
    /** Presses Android's back key, or swipes back on an iPhone. */
    async back() {
      await page.evaluate(() => window.device.goBack())
      await waitForAnimation()
    },
    /**
     * Changes what the user chooses in system windows, and the state of the phone. See `answers` in device/common.js.
     */
    answer: (answers: object) => page.evaluate(answers => void Object.assign(window.device.answers, answers), answers),
    async signIn({ mobile, password }: Backend['account']) {
      await phone.waitForRoute('pages/Login')
      await phone.fill('请输入手机号', mobile)
      await phone.fill('请输入密码', password)
      await phone.tap('我已阅读并同意')
      await phone.tap('立即登录')
      await phone.waitForRoute('pages/Index')
    },
    /** Restarts the app with its storage and files. */
    restart: async () => start(await page.evaluate(() => window.device.getState())),
  }
  await start()
  return phone
}

export type Phone = Awaited<ReturnType<typeof startPhone>>
