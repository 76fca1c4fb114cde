// npm run bench: how fast the customer list opens and grows in the browser build of `npm test`, against its budgets.
import process from 'node:process'
import { chromium } from '@playwright/test'
import type { Page } from '@playwright/test'
import { loadEnv } from 'vite'
import { createBackend } from '../backend'
import { open as openRoute, signIn } from '../tests/fixtures'

const openingBudget = 2
const growthBudget = 1.5
const pageSize = 5
const lastPage = 200
/** A single page may have met a pause of the browser. */
const sample = 15

const median = (numbers: number[]) => numbers.toSorted((a, b) => a - b)[Math.floor(numbers.length / 2)]
const ms = (time: number) => `${time.toFixed(1).padStart(7)} ms`

function report(name: string, time: number, other: string, otherTime: number, budget: number) {
  const ratio = time / otherTime
  const isOver = ratio > budget
  console.log(`${name}\n${ms(time)}, ${other} ${ms(otherTime).trim()}: ${ratio.toFixed(2)} times, of ${budget}${isOver ? '  OVER ITS BUDGET' : ''}`)
  if (isOver)
    process.exitCode = 1
}

/** From a tap on a link until the row with `text` has been painted on the page behind it. */
async function timeOpening(page: Page, link: string, text: string) {
  const time = await page.getByText(link, { exact: true }).evaluate(async (link, text) => {
    const start = performance.now()
    ;(link as HTMLElement).click()
    while (link.isConnected || !document.querySelector('uni-page')?.textContent?.includes(text))
      await new Promise(requestAnimationFrame)
    await new Promise(requestAnimationFrame)
    return performance.now() - start
  }, text)
  await page.waitForTimeout(400)
  return time
}

/** From reaching the end of the list until the next rows have been painted. */
async function timeGrowth(page: Page, rows: number) {
  return page.evaluate(rows => new Promise<number>((done, fail) => {
    const list = document.querySelector('uni-page .uni-scroll-view-content')!
    const start = performance.now()
    new MutationObserver((_, observer) => {
      if (list.childElementCount < rows)
        return
      observer.disconnect()
      requestAnimationFrame(() => setTimeout(() => done(performance.now() - start)))
    }).observe(list, { childList: true })
    setTimeout(() => fail(new Error(`Only ${list.childElementCount} rows have come`)), 10_000)
    list.parentElement!.scrollTo(0, 1e7)
  }), rows)
}

const backend = createBackend({
  salt: loadEnv('test', process.cwd(), 'VITE_').VITE_REQUEST_SALT,
  password: 'bench',
  staticDir: process.env.H5_DIR || 'dist/build/h5',
})
const address = await backend.listen(0)
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM || '/usr/bin/chromium' })

try {
  const page = await browser.newPage({ viewport: { width: 375, height: 812 }, deviceScaleFactor: 2, hasTouch: true, isMobile: true, locale: 'zh-CN' })
  await page.goto(address)
  await signIn(page, backend.account)
  await page.waitForTimeout(2000)

  await openRoute(page, '/packageGallery/index')
  const times: { bare: number, list: number }[] = []
  for (let round = 0; round < 10; round++) {
    const bare = await timeOpening(page, '只有文字的列表', 'KH0022')
    const list = await timeOpening(page, '客户列表', 'KH0022')
    await page.goBack()
    await page.goBack()
    times.push({ bare, list })
  }
  // In the first round, the scripts of both had to come.
  times.shift()
  report('Opening, until five customers are painted', median(times.map(({ list }) => list)), 'bare page', median(times.map(({ bare }) => bare)), openingBudget)

  const { customer, user } = backend.store
  const listed = customer.filter(({ in_sea, enterprise_id }) => in_sea === 2 && enterprise_id === user[0].enterprise_id)
  for (let id = 1000; customer.length < (lastPage + 3) * pageSize; id++)
    customer.push({ ...listed[id % listed.length], id, code: `KH${id}` })

  await openRoute(page, '/packageCRM/customer/List')
  await page.getByText(/^KH\d+$/).nth(pageSize - 1).waitFor()
  // A phone has neither the text mark nor the pointer that the clicks of the sign-in left; the browser would follow both through all rows.
  await page.evaluate(() => getSelection()?.removeAllRanges())
  await page.mouse.move(-10, -10)
  const waits: number[] = []
  for (let number = 2; number <= lastPage; number++)
    waits.push(await timeGrowth(page, number * pageSize))
  report(`Appending page ${lastPage}`, median(waits.slice(-sample)), 'page 2', median(waits.slice(0, sample)), growthBudget)
}
finally {
  await browser.close()
  await backend.close()
}
