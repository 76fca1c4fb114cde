import type { FrameLocator } from '@playwright/test'
import type { Backend } from '../backend'
import { expect } from './fixtures'

/** Test actions, which are implemented for the browser app and for the phone app. */
interface Host {
  backend: Backend
  top: Pick<FrameLocator, 'getByText' | 'locator'>
  open: (route: string) => Promise<unknown>
  /** Returns the number of open pages. */
  depth: () => Promise<number>
}

const text = ({ top }: Host, text: string) => top.getByText(text, { exact: true }).locator('visible=true').last()
const pause = (time: number) => new Promise(resolve => setTimeout(resolve, time))
const slow = 3000

/** Each of these functions opens a page in a certain state and returns a text that is visible in it. */
async function opened({ open }: Host) {
  await open('/packageCRM/Log?customerId=24')
  return '保存'
}
async function choosing(host: Host) {
  await host.open('/packageCRM/follow/Edit?customerId=24')
  await host.top.locator('.form-row', { hasText: '跟单类型' }).last().click()
  return '上门跟单'
}
async function signing({ open }: Host) {
  await open('/packageAfterSale/SignPageApp')
  return '请在此处签字'
}
/** The order is already finished, so the page closes whatever the user chooses in the dialog. */
async function asking(host: Host) {
  const { store } = host.backend
  store.field = store.field.filter(({ module }) => module !== 'DEVICE_ORDER_FINISH_FORM')
  const order = store.device_order.find(({ status }) => status === 2)!
  order.handler_ids = [store.user[0].id]
  await host.open(`/packagePlanDevice/deviceOrder/Finish?id=${order.id}`)
  await text(host, '保存').click()
  return '不邀请'
}
/** Without back navigation, a sheet would open when the response arrives. */
async function loading(host: Host) {
  await host.open('/packageCRM/customer/Detail?id=24')
  host.backend.next('/customer_tag/list', { delay: slow })
  await text(host, '修改标签').click()
  return '加载中...'
}
/** The backend rejects the request a second time, so the page still needs the user's text. */
async function sending(host: Host) {
  await opened(host)
  await host.top.locator('textarea').last().fill('已电话回访')
  for (const delay of [0, slow]) {
    host.backend.next('/customer/remark', { delay, envelope: { success: false, msg: '已停用' } })
    await text(host, '保存').click()
    await pause(delay ? 0 : 500)
  }
  return '提交中...'
}

/** What back navigation closes in each state, by the control that the user taps. */
const expectedResults = [
  { state: opened, title: 'page', browser: 'page', key: 'page', swipe: 'page' },
  { state: choosing, title: 'sheet', browser: 'sheet', key: 'sheet', swipe: 'nothing' },
  { state: signing, title: 'page', browser: 'page', key: 'page', swipe: 'nothing' },
  { state: loading, title: 'page', browser: 'page', key: 'page', swipe: 'page' },
  { state: sending, title: 'nothing', browser: 'nothing', key: 'nothing', swipe: 'nothing' },
  { state: asking, title: 'page', browser: 'page', key: 'page', swipe: 'nothing' },
] as const

/** Navigates back from every state. Responses that arrive later must have no effect. */
export async function testBackNavigation(host: Host, way: 'title' | 'browser' | 'key' | 'swipe', goBack: () => Promise<unknown>) {
  const found: Record<string, string> = {}
  await host.open('/packageCRM/customer/List')
  for (const { state } of expectedResults) {
    const seen = text(host, await state(host))
    await expect(seen).toBeVisible()
    await pause(500)
    const depth = await host.depth()
    await goBack()
    await pause(700)
    const isCovered = await seen.isVisible()
    await pause(state === loading || state === sending ? slow : 0)
    const closed = depth - await host.depth()
    found[state.name] = closed ? `${closed} page` : isCovered ? 'nothing' : 'sheet'
  }
  if (way === 'browser' || way === 'key') {
    // While a request blocks back navigation, users try again, possibly just after the response has closed the page.
    await host.open('/packageCRM/customer/Detail?id=24')
    const depth = await host.depth()
    const form = text(host, await opened(host))
    await host.top.locator('textarea').last().fill('已电话回访')
    host.backend.next('/customer/remark', { delay: 1000 })
    await form.click()
    await pause(300)
    await goBack()
    await expect(form).toBeHidden()
    await goBack()
    await pause(1000)
    expect(await host.depth()).toBe(depth)
    await goBack()
    await expect.poll(host.depth).toBe(depth - 1)
  }
  expect(found).toEqual(Object.fromEntries(expectedResults.map(({ state, [way]: closes }) => [state.name, closes === 'page' ? '1 page' : closes])))
}
