// npm run bench: how much the customer list lets a phone work, in the browser build of `npm test`, against its budgets.
import process from 'node:process'
import { chromium } from '@playwright/test'
import type { CDPSession, Page } from '@playwright/test'
import { loadEnv } from 'vite'
import { createBackend } from '../backend'
import { open, signIn, top } from '../tests/fixtures'
import { launchOptions } from './browsers.mjs'

/** The list sends three requests where the bare page sends one, and draws cards, a search and a filter: twice the work, and more while the machine is busy. */
const openingBudget = 2.5
/** Some 1.2 times is usual. A list that drew its earlier rows anew would take many times as much. */
const growthBudget = 1.5
const nodeBudget = 5000
const pageSize = 5
const lastPage = 200
/** A single sample may have met the browser's own housekeeping. */
const firstVisits = 7
const laterVisits = 15
const pagesCompared = 15

/** A page rests when it works less than `restful` seconds in a `pause` of milliseconds. */
const restful = 0.002
const pause = 400

const bareList = '/packageGallery/BareList'
const customerList = '/packageCRM/customer/List'

const median = (numbers: number[]) => numbers.toSorted((a, b) => a - b)[Math.floor(numbers.length / 2)]
const ms = (seconds: number) => `${(seconds * 1000).toFixed(1)} ms`

function report(name: string, work: number[], other: string, otherWork: number[], budget: number) {
  const [own, compared] = [work, otherWork].map(median)
  const isOver = own / compared > budget
  console.log(`${name}: ${ms(own)}, ${other}: ${ms(compared)}; ${(own / compared).toFixed(2)} times, of ${budget}${isOver ? '  OVER ITS BUDGET' : ''}`)
  if (isOver)
    process.exitCode = 1
}

const backend = createBackend({
  salt: loadEnv('test', process.cwd(), 'VITE_').VITE_REQUEST_SALT,
  password: 'bench',
  staticDir: process.env.H5_DIR || 'dist/build/h5',
})
const address = await backend.listen(0)
const browser = await chromium.launch(launchOptions)

interface Phone { page: Page, session: CDPSession }

/** Somebody who has just signed in. The processor isn't slowed down: Chromium would do so by work of its own, which counts, too. */
async function startPhone(): Promise<Phone> {
  const page = await browser.newPage({ viewport: { width: 375, height: 812 }, deviceScaleFactor: 2, hasTouch: true, isMobile: true, locale: 'zh-CN' })
  // Sites host pictures that the browser decodes beside the page; the local backend's drawings would be laid out by it.
  await page.route('**/weapp/**', route => route.fulfill({ path: 'src/static/tabbar-icon/user-o.png', headers: { 'Cache-Control': 'max-age=3600' } }))
  // Nobody reads a phone's console, where a line costs nothing.
  await page.addInitScript(() => { console.log = () => {} })
  await page.goto(address)
  await signIn(page, backend.account)
  await page.getByText('客户管理').first().waitFor()
  // The home page loads the scripts of lists when it has nothing else to do.
  await page.waitForLoadState('networkidle')
  await page.waitForTimeout(1000)
  const session = await page.context().newCDPSession(page)
  await session.send('Performance.enable', { timeDomain: 'threadTicks' })
  return { page, session }
}

/** Seconds that the page itself works for a step, until it rests. A clock would also count what else the machine does. */
async function workOf({ page, session }: Phone, step: () => Promise<unknown>) {
  const total = async () => {
    const { metrics } = await session.send('Performance.getMetrics')
    return metrics.find(({ name }) => name === 'TaskDuration')!.value
  }
  const before = await total()
  let after = before
  await step()
  for (let worked = 1; worked > restful;) {
    await page.waitForTimeout(pause)
    const now = await total()
    worked = now - after
    after = now
  }
  return after - before
}

/** Opens a list. Looking for its rows only afterwards leaves the page in peace meanwhile. */
async function visit(phone: Phone, route: string) {
  const work = await workOf(phone, () => open(phone.page, route))
  if (!await top(phone.page).getByText('KH0022').count())
    throw new Error('The page rested before its five customers stood there')
  return work
}

async function firstVisit(route: string) {
  const phone = await startPhone()
  const work = await visit(phone, route)
  await phone.page.close()
  return work
}

async function compareVisits() {
  const first: Record<string, number[]> = { [bareList]: [], [customerList]: [] }
  const later: Record<string, number[]> = { [bareList]: [], [customerList]: [] }
  for (let round = 0; round < firstVisits; round++) {
    for (const route of [bareList, customerList])
      first[route].push(await firstVisit(route))
  }
  report('First opening', first[customerList], 'bare page', first[bareList], openingBudget)

  const phone = await startPhone()
  for (let round = 0; round <= laterVisits; round++) {
    for (const route of [bareList, customerList]) {
      const work = await visit(phone, route)
      await phone.page.goBack()
      await phone.page.waitForTimeout(300)
      if (round)
        later[route].push(work)
    }
  }
  await phone.page.close()
  report('Later opening', later[customerList], 'bare page', later[bareList], openingBudget)
}

/** The customer list with so many pages, and what appends the next one. */
async function openList(pages: number) {
  const phone = await startPhone()
  const { page } = phone
  await open(page, customerList)
  const content = (await top(page).locator('.uni-scroll-view-content').first().elementHandle())!
  const scrollOn = () => content.evaluate(({ parentElement }) => parentElement!.scrollTo(0, 1e7))
  const untilHere = () => page.waitForFunction(({ content, pages }) => {
    const isHere = content.querySelectorAll('.row-group').length >= pages
    if (!isHere)
      content.parentElement!.scrollTo(0, 1e7)
    return isHere
  }, { content, pages }, { polling: 50, timeout: 300_000 })
  await untilHere()

  async function append() {
    const work = await workOf(phone, scrollOn)
    pages++
    await untilHere()
    return work
  }
  return { page, append }
}

async function comparePages() {
  const { customer, user } = backend.store
  const listed = customer.filter(({ in_sea, enterprise_id }) => in_sea === 2 && enterprise_id === user[0].enterprise_id)
  for (let id = 1000; customer.length < (lastPage + 3) * pageSize; id++)
    customer.push({ ...listed[id % listed.length], id, code: `KH${id}` })

  const long = await openList(lastPage - pagesCompared)
  const short = await openList(1)
  const work: number[] = []
  const shortWork: number[] = []
  // In turns, as the visits: else the figure would tell what the machine did meanwhile.
  for (let count = 0; count < pagesCompared; count++) {
    work.push(await long.append())
    shortWork.push(await short.append())
  }
  report(`Appending page ${lastPage}`, work, 'page 2', shortWork, growthBudget)
  const nodes = await top(long.page).locator('*').count()
  console.log(`Nodes of the list page: ${nodes}, of ${nodeBudget}${nodes > nodeBudget ? '  OVER ITS BUDGET' : ''}`)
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
