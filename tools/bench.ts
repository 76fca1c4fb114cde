// npm run bench: measures the CPU work of opening the customer list and of loading more rows, in the browser build of
// `npm test`. Fails if a budget is exceeded.
import process from 'node:process'
import { chromium } from '@playwright/test'
import type { CDPSession, Page } from '@playwright/test'
import { loadEnv } from 'vite'
import { createBackend } from '../backend'
import { open, signIn, top } from '../tests/fixtures'
import { launchOptions } from './browsers.mjs'

/**
 * Work of opening the customer list, relative to the bare page. About 2 is usual: the list sends three requests
 * instead of one, and renders cards, a search box and a filter. The rest is margin for a busy machine.
 */
const openingBudget = 2.5
/**
 * Work of loading one more page of rows into a long list, relative to a short one. About 1.2 is usual. A list that
 * re-renders its existing rows would take many times as much.
 */
const growthBudget = 1.5
const nodeBudget = 5000
const pageSize = 5
const lastPage = 200
/** Numbers of samples. A single one may include garbage collection. */
const firstVisits = 7
const laterVisits = 15
const comparedPages = 15

/** A page is idle when it has worked for less than `idleThreshold` seconds in the last `idleInterval` ms. */
const idleThreshold = 0.002
const idleInterval = 400

const bareList = '/packageGallery/BareList'
const customerList = '/packageCRM/customer/List'

const median = (numbers: number[]) => numbers.toSorted((a, b) => a - b)[Math.floor(numbers.length / 2)]
const ms = (seconds: number) => `${(seconds * 1000).toFixed(1)} ms`

function report(name: string, work: number[], otherName: string, otherWork: number[], budget: number) {
  const [workMedian, otherMedian] = [work, otherWork].map(median)
  const isOver = workMedian / otherMedian > budget
  console.log(`${name}: ${ms(workMedian)}, ${otherName}: ${ms(otherMedian)}; ${(workMedian / otherMedian).toFixed(2)} times (budget: ${budget})${isOver ? '  EXCEEDS ITS BUDGET' : ''}`)
  if (isOver)
    process.exitCode = 1
}

const backend = createBackend({
  salt: loadEnv('test', process.cwd(), 'VITE_').VITE_REQUEST_SALT,
  password: 'bench',
  staticDir: process.env.H5_DIR || 'dist/build/h5',
})
const url = await backend.listen(0)
const browser = await chromium.launch(launchOptions)

interface MeasuredPage { page: Page, session: CDPSession }

/**
 * Opens the home page as a user who has just signed in. The CPU isn't throttled, because Chromium's throttling itself
 * counts as work.
 */
async function openSignedInPage(): Promise<MeasuredPage> {
  const page = await browser.newPage({
    viewport: { width: 375, height: 812 },
    deviceScaleFactor: 2,
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
  })
  // Replaces the local backend's SVG images with a PNG, because production has no SVG images. Rendering them would add
  // work to the main thread.
  await page.route('**/weapp/**', route =>
    route.fulfill({ path: 'src/static/tabbar-icon/user-o.png', headers: { 'Cache-Control': 'max-age=3600' } }))
  // Console output only costs time while a debugger is attached, as it is here.
  await page.addInitScript(() => { console.log = () => {} })
  await page.goto(url)
  await signIn(page, backend.account)
  await page.getByText('客户管理').first().waitFor()
  // Wait until the home page has preloaded the scripts of the list pages, which it does when it is idle.
  await page.waitForLoadState('networkidle')
  await page.waitForTimeout(1000)
  const session = await page.context().newCDPSession(page)
  await session.send('Performance.enable', { timeDomain: 'threadTicks' })
  return { page, session }
}

/**
 * Runs `step` and returns the CPU seconds of the page's main thread until it is idle. Elapsed time would include
 * other work on the machine.
 */
async function measureWork({ page, session }: MeasuredPage, step: () => Promise<unknown>) {
  const getTotalWork = async () => {
    const { metrics } = await session.send('Performance.getMetrics')
    return metrics.find(({ name }) => name === 'TaskDuration')!.value
  }
  const before = await getTotalWork()
  let after = before
  await step()
  for (let worked = 1; worked > idleThreshold;) {
    await page.waitForTimeout(idleInterval)
    const currentTotal = await getTotalWork()
    worked = currentTotal - after
    after = currentTotal
  }
  return after - before
}

/** Opens a list and returns its work. Checks the rows only afterwards, so that the check isn't measured. */
async function measureVisit(phone: MeasuredPage, route: string) {
  const work = await measureWork(phone, () => open(phone.page, route))
  if (!await top(phone.page).getByText('KH0022').count())
    throw new Error('The page was idle before it had rendered its five customers')
  return work
}

async function measureFirstVisit(route: string) {
  const phone = await openSignedInPage()
  const work = await measureVisit(phone, route)
  await phone.page.close()
  return work
}

async function compareVisits() {
  const first: Record<string, number[]> = { [bareList]: [], [customerList]: [] }
  const later: Record<string, number[]> = { [bareList]: [], [customerList]: [] }
  for (let round = 0; round < firstVisits; round++) {
    for (const route of [bareList, customerList])
      first[route].push(await measureFirstVisit(route))
  }
  report('First opening', first[customerList], 'bare page', first[bareList], openingBudget)

  const phone = await openSignedInPage()
  // Round 0 doesn't count, because it opens both lists for the first time.
  for (let round = 0; round <= laterVisits; round++) {
    for (const route of [bareList, customerList]) {
      const work = await measureVisit(phone, route)
      await phone.page.goBack()
      await phone.page.waitForTimeout(300)
      if (round)
        later[route].push(work)
    }
  }
  await phone.page.close()
  report('Later opening', later[customerList], 'bare page', later[bareList], openingBudget)
}

/** Opens the customer list and loads this many pages of rows. `append` loads one more and returns its work. */
async function openList(pages: number) {
  const phone = await openSignedInPage()
  const { page } = phone
  await open(page, customerList)
  const content = (await top(page).locator('.uni-scroll-view-content').first().elementHandle())!
  const scrollToEnd = () => content.evaluate(({ parentElement }) => parentElement!.scrollTo(0, 1e7))
  const waitForPages = () => page.waitForFunction(({ content, pages }) => {
    const isLoaded = content.querySelectorAll('.row-group').length >= pages
    if (!isLoaded)
      content.parentElement!.scrollTo(0, 1e7)
    return isLoaded
  }, { content, pages }, { polling: 50, timeout: 300_000 })
  await waitForPages()

  async function append() {
    const work = await measureWork(phone, scrollToEnd)
    pages++
    await waitForPages()
    return work
  }
  return { page, append }
}

async function comparePages() {
  const { customer, user } = backend.store
  const listed = customer.filter(({ in_sea, enterprise_id }) => in_sea === 2 && enterprise_id === user[0].enterprise_id)
  for (let id = 1000; customer.length < (lastPage + 3) * pageSize; id++)
    customer.push({ ...listed[id % listed.length], id, code: `KH${id}` })

  const long = await openList(lastPage - comparedPages)
  const short = await openList(1)
  const work: number[] = []
  const shortWork: number[] = []
  // Alternates between the two lists, so that other work on the machine affects both.
  for (let count = 0; count < comparedPages; count++) {
    work.push(await long.append())
    shortWork.push(await short.append())
  }
  report('Loading more rows in a long list', work, 'in a short list', shortWork, growthBudget)
  const nodes = await top(long.page).locator('*').count()
  console.log(`DOM nodes of the list page: ${nodes} (budget: ${nodeBudget})${nodes > nodeBudget ? '  EXCEEDS ITS BUDGET' : ''}`)
  if (nodes > nodeBudget)
    process.exitCode = 1
}

try {
  await compareVisits()
  await comparePages()
}
finally {
  await browser.close()
  await backend.close()
}
