// npm run size: compares what users download with the budgets. Fails if a mini program package exceeds the platform's
// limit, or the first load its budget.
import { readdirSync, readFileSync, statSync } from 'node:fs'
import { join } from 'node:path'
import process from 'node:process'
import { gzipSync } from 'node:zlib'
import { chromium } from '@playwright/test'
import { loadEnv } from 'vite'
import { createBackend } from '../backend'
import { launchOptions } from './browsers.mjs'

const MB = 1024 * 1024
const platformLimit = 2 * MB
const mainPackageBudget = 1.5 * MB
const firstLoadBudget = 180 * 1024
const customerVisitBudget = 208 * 1024

const kb = (bytes: number) => `${(bytes / 1024).toFixed(0).padStart(6)} KB`

function getSize(path: string): number {
  const info = statSync(path)
  return info.isDirectory() ? readdirSync(path).reduce((sum, name) => sum + getSize(join(path, name)), 0) : info.size
}

function getPackageSizes(dir: string) {
  const { subPackages = [] } = JSON.parse(readFileSync(join(dir, 'app.json'), 'utf8')) as { subPackages?: { root: string }[] }
  const sizes = new Map(subPackages.map(({ root }) => [root, getSize(join(dir, root))]))
  const subpackagesSize = [...sizes.values()].reduce((sum, size) => sum + size, 0)
  return new Map([['main', getSize(dir) - subpackagesSize], ...sizes])
}

/**
 * Opens a page with an empty cache. Returns the number of scripts and styles that it loads until the network is idle,
 * and their gzipped size.
 */
async function measureFirstVisit(staticDir: string, route = '') {
  const backend = createBackend({ salt: loadEnv('test', process.cwd(), 'VITE_').VITE_REQUEST_SALT, password: 'unused', staticDir })
  const baseUrl = await backend.listen(0)
  const browser = await chromium.launch(launchOptions)
  try {
    const page = await browser.newPage()
    // Stored by URL, so that each script counts once: the app first fetches the scripts of a page and then imports them
    // from the cache.
    const bodies = new Map<string, Promise<Buffer>>()
    page.on('response', (response) => {
      if (/\.(?:js|css)(?:\?|$)/.test(response.url()))
        bodies.set(response.url(), response.body())
    })
    await page.goto(`${baseUrl}/#${route}`)
    await page.locator('uni-page-body').waitFor()
    await page.waitForLoadState('networkidle')
    return { size: (await Promise.all(bodies.values())).reduce((sum, body) => sum + gzipSync(body).length, 0), files: bodies.size }
  }
  finally {
    await browser.close()
    await backend.close()
  }
}

let failed = false
console.log('Mini program packages')
for (const [name, size] of getPackageSizes('dist/build/mp-weixin')) {
  const warning = size > platformLimit
    ? '  EXCEEDS THE PLATFORM\'S LIMIT OF 2 MB'
    : name === 'main' && size > mainPackageBudget
      ? '  exceeds its budget of 1.5 MB'
      : ''
  failed ||= size > platformLimit
  console.log(`${kb(size)}  ${name}${warning}`)
}
const { size: firstLoadSize } = await measureFirstVisit('dist/build/h5')
console.log(`First load of the browser build, gzipped\n${kb(firstLoadSize)}  of ${kb(firstLoadBudget).trim()}${firstLoadSize > firstLoadBudget ? '  EXCEEDS ITS BUDGET' : ''}`)
const { size, files } = await measureFirstVisit(
  'dist/build/h5',
  '/packageSinglePage/ProductScanDetail?q=https%3A%2F%2Fqr.example.test%2F%23%2Fs%3Fqr_id%3DS1000',
)
console.log(`First visit of a customer who scans a product's QR code, ${files} files\n${kb(size)}${size > customerVisitBudget ? `  exceeds its budget of ${kb(customerVisitBudget).trim()}` : ''}`)
process.exitCode = failed || firstLoadSize > firstLoadBudget ? 1 : 0
