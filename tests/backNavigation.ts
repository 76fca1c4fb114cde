import type { FrameLocator } from '@playwright/test'
import type { Backend } from '../backend'
import { service } from '../src/enums/service'
import { expect } from './fixtures'

/** Test actions, which are implemented for the browser app and for the phone app. */
interface TestActions {
  backend: Backend
  top: Pick<FrameLocator, 'getByText' | 'locator'>
  open: (route: string) => Promise<unknown>
  /** Returns the number of open pages. */
  getPageCount: () => Promise<number>
}

const findVisible = ({ top }: TestActions, text: string) => top.getByText(text, { exact: true }).locator('visible=true').last()
const wait = (time: number) => new Promise(resolve => setTimeout(resolve, time))
const slowResponseDelay = 3000

// Each of the following functions opens a page in a certain state and returns a text that is visible in it.

async function openForm({ open }: TestActions) {
  await open('/packageCRM/Log?customerId=24')
  return '保存'
}
async function openPicker(actions: TestActions) {
  await actions.open('/packageCRM/follow/Edit?customerId=24')
  await actions.top.locator('.form-row', { hasText: '跟单类型' }).last().click()
  return '上门跟单'
}
async function openSignature({ open }: TestActions) {
  await open('/packageAfterSale/SignPageApp')
  return '请在此处签字'
}
/** The receipt is saved before the dialog opens, so closing the dialog also closes the page. */
async function openConfirmation(actions: TestActions) {
  const { store } = actions.backend
  store.field = store.field.filter(({ module }) => module !== 'DEVICE_ORDER_FINISH_FORM')
  const order = store.device_order.find(({ status }) => status === service.DEVICE_ORDER_STATUS.EXECUTING.v)!
  order.handler_ids = [store.user[0].id]
  await actions.open(`/packagePlanDevice/deviceOrder/Finish?id=${order.id}`)
  await findVisible(actions, '保存').click()
  return '不邀请'
}
/** Without back navigation, a sheet would open when the response arrives. */
async function startLoading(actions: TestActions) {
  await actions.open('/packageCRM/customer/Detail?id=24')
  actions.backend.next('/customer_tag/list', { delay: slowResponseDelay })
  await findVisible(actions, '修改标签').click()
  return '加载中...'
}
/** Submits twice. The backend rejects both requests, so the page must stay open. */
async function startSending(actions: TestActions) {
  await openForm(actions)
  await actions.top.locator('textarea').last().fill('已电话回访')
  for (const delay of [0, slowResponseDelay]) {
    actions.backend.next('/customer/remark', { delay, envelope: { success: false, msg: '已停用' } })
    await findVisible(actions, '保存').click()
    await wait(delay ? 0 : 500)
  }
  return '提交中...'
}

/**
 * What back navigation closes in each state, depending on how the user goes back: with the button in the title bar, the
 * browser's button, the phone's back key or a swipe.
 */
const expectedResults = [
  { openState: openForm, title: 'page', browser: 'page', key: 'page', swipe: 'page' },
  { openState: openPicker, title: 'sheet', browser: 'sheet', key: 'sheet', swipe: 'nothing' },
  { openState: openSignature, title: 'page', browser: 'page', key: 'page', swipe: 'nothing' },
  { openState: startLoading, title: 'page', browser: 'page', key: 'page', swipe: 'page' },
  { openState: startSending, title: 'nothing', browser: 'nothing', key: 'nothing', swipe: 'nothing' },
  { openState: openConfirmation, title: 'page', browser: 'page', key: 'page', swipe: 'nothing' },
] as const

/** Navigates back from every state. Responses that arrive later must have no effect. */
export async function testBackNavigation(actions: TestActions, control: 'title' | 'browser' | 'key' | 'swipe', goBack: () => Promise<unknown>) {
  const results: Record<string, string> = {}
  await actions.open('/packageCRM/customer/List')
  for (const { openState } of expectedResults) {
    const visibleText = findVisible(actions, await openState(actions))
    await expect(visibleText).toBeVisible()
    await wait(500)
    const pageCount = await actions.getPageCount()
    await goBack()
    await wait(700)
    const isStillVisible = await visibleText.isVisible()
    await wait(openState === startLoading || openState === startSending ? slowResponseDelay : 0)
    const closedPages = pageCount - await actions.getPageCount()
    results[openState.name] = closedPages ? `${closedPages} page` : isStillVisible ? 'nothing' : 'sheet'
  }
  if (control === 'browser' || control === 'key') {
    // While a request is sent, back navigation is blocked, and users try again. If the response closes the form just
    // then, the next attempt must not close the page below it.
    await actions.open('/packageCRM/customer/Detail?id=24')
    const pageCount = await actions.getPageCount()
    const saveButton = findVisible(actions, await openForm(actions))
    await actions.top.locator('textarea').last().fill('已电话回访')
    actions.backend.next('/customer/remark', { delay: 1000 })
    await saveButton.click()
    await wait(300)
    await goBack()
    await expect(saveButton).toBeHidden()
    await goBack()
    await wait(1000)
    expect(await actions.getPageCount()).toBe(pageCount)
    await goBack()
    await expect.poll(actions.getPageCount).toBe(pageCount - 1)
  }
  expect(results).toEqual(Object.fromEntries(expectedResults.map(({ openState, [control]: expected }) => [openState.name, expected === 'page' ? '1 page' : expected])))
}
