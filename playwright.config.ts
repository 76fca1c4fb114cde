import { defineConfig } from '@playwright/test'
import { findWebKit, hasOlder, launchOptions, olderLaunchOptions } from './tools/browsers.mjs'

export default defineConfig<{ build: string }>({
  outputDir: 'dist/journeys',
  fullyParallel: true,
  workers: 4,
  timeout: 60_000,
  expect: { timeout: 10_000 },
  reporter: 'list',
  use: {
    viewport: { width: 375, height: 812 },
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    // Parts of the app refuse desktop systems, on which nobody signs with a finger.
    userAgent: 'Mozilla/5.0 (Linux; Android 14; Pixel 8) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/130.0.0.0 Mobile Safari/537.36',
    hasTouch: true,
    screenshot: 'only-on-failure',
    launchOptions,
  },
  projects: [
    { name: 'browser', testDir: 'tests/journeys' },
    // What customers walk through, and what engines do differently: pages that come late, maps and photos.
    ...(hasOlder() ? [{ name: 'older', testDir: 'tests/journeys', testMatch: /(?:scannedProduct|shop|customerForms|uploads)\.spec/, use: { launchOptions: olderLaunchOptions } }] : []),
    ...(findWebKit() ? [{ name: 'webkit', testDir: 'tests/webkit' }] : []),
    { name: 'phone', testDir: 'tests/phone', use: { build: 'dist/build/app', deviceScaleFactor: 2, isMobile: true, actionTimeout: 10_000 } },
  ],
})
