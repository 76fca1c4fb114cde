import { availableParallelism } from 'node:os'
import { defineConfig } from '@playwright/test'
import { hasOlderChromium, hasWebKit, launchOptions, olderLaunchOptions } from './tools/browsers.mjs'

export default defineConfig<{ build: string }>({
  outputDir: 'dist/journeys',
  fullyParallel: true,
  workers: Math.min(4, Math.ceil(availableParallelism() / 2)),
  // Generous, because containers can have fewer processors than they report.
  timeout: 180_000,
  expect: { timeout: 30_000 },
  reporter: 'list',
  use: {
    viewport: { width: 375, height: 812 },
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    // A phone, because fields for signatures and for the camera reject Windows and macOS.
    userAgent: 'Mozilla/5.0 (Linux; Android 14; Pixel 8) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/130.0.0.0 Mobile Safari/537.36',
    hasTouch: true,
    screenshot: 'only-on-failure',
    launchOptions,
  },
  projects: [
    { name: 'browser', testDir: 'tests/journeys' },
    // Only the pages for customers, and features that depend on the engine: lazy loading, maps and photos.
    ...(hasOlderChromium()
      ? [{
          name: 'older',
          testDir: 'tests/journeys',
          testMatch: /(?:scannedProduct|shop|customerForms|uploads)\.spec/,
          use: { launchOptions: olderLaunchOptions },
        }]
      : []),
    ...(hasWebKit() ? [{ name: 'webkit', testDir: 'tests/webkit' }] : []),
    {
      name: 'phone',
      testDir: 'tests/phone',
      use: { build: 'dist/build/app', deviceScaleFactor: 2, isMobile: true, actionTimeout: 30_000 },
    },
  ],
})
