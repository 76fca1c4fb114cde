import type { FrameLocator, Page } from '@playwright/test'
import type { Backend } from '../backend'
import { service } from '../src/enums/service'
import { expect } from './fixtures'

/** Test actions, which are implemented for the browser app and for the phone app. */
interface TestActions {
  backend: Backend
  clock: Page['clock']
  top: Pick<FrameLocator, 'getByText' | 'locator'>
  open: (route: string) => Promise<unknown>
  /** Returns the number of open pages. */
  getPageCount: () => Promise<number>
}

const findVisible = ({ top }: TestActions, text: string) => top.getByText(text, { exact: true }).locator('visible=true').last()
const wait = (time: number) => new Promise(resolve => setTimeout(resolve, time))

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
/** Opens the receipt of a repair order, without required fields. */
async function openReceipt({ backend: { store }, open }: TestActions) {
  store.field = store.field.filter(({ module }) => module !== 'DEVICE_ORDER_FINISH_FORM')
  const order = store.device_order.find(({ status }) => status === service.DEVICE_ORDER_STATUS.EXECUTING.v)!
  order.handler_ids = [store.user[0].id]
  await open(`/packagePlanDevice/deviceOrder/Finish?id=${order.id}`)
}

async function openSignature(actions: TestActions) {
  await openReceipt(actions)
  await findVisible(actions, '点击此处签字').click()
  return '请在此处签字'
}
/** The receipt is saved before the dialog opens, so closing the dialog also closes the page. */
async function openConfirmation(actions: TestActions) {
  await openReceipt(actions)
  await findVisible(actions, '保存').click()
  return '不邀请'
}
/** Without back navigation, a sheet would open when the response arrives. */
async function startLoading(actions: TestActions) {
  await actions.open('/packageCRM/customer/Detail?id=24')
  actions.backend.hold('/customer_tag/list')
  await findVisible(actions, '修改标签').click()
  return '加载中...'
}
/** Submits twice. The backend rejects both requests, so the page must stay open. */
async function startSending(actions: TestActions) {
  await openForm(actions)
  await actions.top.locator('textarea').last().fill('已电话回访')
  const message = '提交中...'
  const submit = async () => {
    actions.backend.hold('/customer/remark', { envelope: { success: false, msg: '已停用' } })
    await findVisible(actions, '保存').click()
    await expect(findVisible(actions, message)).toBeVisible()
  }
  await submit()
  actions.backend.release()
  await expect(findVisible(actions, message)).toBeHidden()
  await submit()
  return message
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
export async function testBackNavigation(
  actions: TestActions,
  control: 'title' | 'browser' | 'key' | 'swipe',
  goBack: () => Promise<unknown>,
) {
  await actions.open('/packageCRM/customer/List')
  for (const { openState, [control]: expected } of expectedResults) {
    const visibleText = findVisible(actions, await openState(actions))
    await expect(visibleText).toBeVisible()
    await wait(500)
    const pageCount = await actions.getPageCount()
    const countClosedPages = async () => pageCount - await actions.getPageCount()
    await goBack()
    await wait(700)
    await expect.poll(async () => [await countClosedPages(), await visibleText.isVisible()], openState.name)
      .toEqual([expected === 'page' ? 1 : 0, expected === 'nothing'])
    actions.backend.release()
    await wait(700)
    expect(await countClosedPages(), openState.name).toBe(expected === 'page' ? 1 : 0)
  }
  if (control === 'browser' || control === 'key') {
    // While a request is sent, back navigation is blocked, and users try again. If the response closes the form just
    // then, the next attempt must not close the page below it.
    await actions.open('/packageCRM/customer/Detail?id=24')
    await expect(findVisible(actions, '修改标签')).toBeVisible()
    const pageCount = await actions.getPageCount()
    const saveButton = findVisible(actions, await openForm(actions))
    await actions.top.locator('textarea').last().fill('已电话回访')
    const time = Date.now()
    await actions.clock.setFixedTime(time)
    actions.backend.hold('/customer/remark')
    await saveButton.click()
    await expect(findVisible(actions, '提交中...')).toBeVisible()
    await goBack()
    actions.backend.release()
    await expect(saveButton).toBeHidden()
    await goBack()
    await wait(1000)
    expect(await actions.getPageCount()).toBe(pageCount)
    // The app only ignores back navigation for a second.
    await actions.clock.setFixedTime(time + 1001)
    await goBack()
    await expect.poll(actions.getPageCount).toBe(pageCount - 1)
  }
}
