import type { Locator, Page } from '@playwright/test'
import { crm } from '../../src/enums/crm'
import { service } from '../../src/enums/service'
import { button, expect, fieldByTitle, getParams, open, sheet, test, top } from '../fixtures'

/**
 * Returns a function that taps the current position of an element at a time in ms. For the browser, it is the time of the
 * tap even if the page is slower.
 */
async function aimAt(page: Page, target: Locator, device = 'phone') {
  await target.click({ trial: true })
  const box = (await target.boundingBox())!
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2]
  const cdpSession = await page.context().newCDPSession(page)
  return async (time: number, clickCount = 1) => {
    const [start, end] = [time / 1000, (time + 80) / 1000]
    if (device === 'phone') {
      await cdpSession.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x, y }], timestamp: start })
      await cdpSession.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp: end })
    }
    else {
      const mouse = { x, y, button: 'left', clickCount } as const
      await cdpSession.send('Input.dispatchMouseEvent', { type: 'mousePressed', timestamp: start, ...mouse })
      await cdpSession.send('Input.dispatchMouseEvent', { type: 'mouseReleased', timestamp: end, ...mouse })
    }
  }
}

/** Taps an element. Returns a function that taps the same position again. Double clicks with a mouse can be slower. */
async function startDoubleTap(page: Page, target: Locator, device: string) {
  const tapThere = await aimAt(page, target, device)
  const start = Date.now()
  await tapThere(start)
  return () => tapThere(start + (device === 'phone' ? 200 : 400), 2)
}

for (const device of ['phone', 'computer']) {
  test(`ignores the second tap of a double tap on a ${device} if something has appeared there`, async ({ signedIn: page, backend }) => {
    // Unlike this browser, phones don't count taps.
    if (device === 'phone')
      await page.evaluate(() => Object.defineProperty(UIEvent.prototype, 'detail', { value: 1 }))
    const quotation = backend.store.contract_quotation_bill.find(({ audit_status }) =>
      audit_status === crm.CONTRACT_QUOTATION_STATUS_TYPE.WAIT.v)!
    await open(page, `/packageCRM/contractQuotation/Detail?id=${quotation.id}`)
    const tapAgain = await startDoubleTap(page, button(page, '审核'), device)
    await expect(button(page, '通过')).toBeVisible()
    await tapAgain()
    await top(page).locator('textarea').fill('价格合适')
    await button(page, '通过').click()
    await expect.poll(() => getParams(backend, '/contract_quotation_bill/audit')).toMatchObject([{ audit_remark: '价格合适' }])
    await expect(page).toHaveURL(/contractQuotation.Detail/)

    const order = backend.store.device_order.find(({ status, goods_record }) =>
      status === service.DEVICE_ORDER_STATUS.WAIT_AUDIT.v && goods_record.length === 2)!
    await open(page, `/packagePlanDevice/deviceOrder/Finish?id=${order.id}`)
    const parts = top(page).locator('.part-line')
    await expect(parts).toHaveCount(2)
    const removeAgain = await startDoubleTap(page, top(page).getByLabel('移除').first(), device)
    await expect(parts).toHaveCount(1)
    await removeAgain()
    await page.waitForTimeout(300)
    await expect(parts).toHaveCount(1)
  })
}

test('ignores the second tap of a double tap on a switch or an option', async ({ signedIn: page }) => {
  await open(page, '/packageSetting/user/Edit')
  const toggle = top(page).getByRole('switch')
  const tapAgain = await startDoubleTap(page, toggle, 'phone')
  await tapAgain()
  await page.waitForTimeout(300)
  await expect(toggle).toHaveAttribute('aria-checked', 'true')

  await open(page, '/packageInformation/notice/Edit')
  await top(page).getByText('请选择').first().click()
  await expect(page).toHaveURL(/DynamicUserSelector/)
  const selectAgain = await startDoubleTap(page, top(page).getByText('何静', { exact: true }), 'phone')
  await selectAgain()
  await page.waitForTimeout(300)
  await button(page, '确定').click()
  await expect(page).toHaveURL(/notice.Edit/)
  await expect(top(page).getByText('何静')).toBeVisible()
})

test('ignores a tap on a button that the keyboard has just moved there, but not on a text field', async ({ signedIn: page, backend }) => {
  await open(page, '/packageCRM/customer/Edit?id=24')
  await fieldByTitle(page, '客户名称').locator('input').tap()
  const keyboardOpened = page.evaluate(() => new Promise<number>(resolve => addEventListener('resize', () => resolve(Date.now()))))
  await page.setViewportSize({ width: 375, height: 500 })
  const keyboardTime = await keyboardOpened
  const tapSave = await aimAt(page, button(page, '保存'))
  await tapSave(keyboardTime + 100)
  const code = fieldByTitle(page, '客户编号').locator('input')
  const tapCode = await aimAt(page, code)
  await tapCode(keyboardTime + 200)
  await expect(code).toBeFocused()
  await code.fill('KH-NEW')
  await tapSave(keyboardTime + 1000)
  await expect.poll(() => getParams(backend, '/customer/edit')).toMatchObject([{ code: 'KH-NEW' }])
})

test('ignores a tap outside a sheet if its options appear there at this moment', async ({ signedIn: page, backend }) => {
  backend.hold('/dropdown/device_status')
  await open(page, '/packagePlanDevice/device/Detail?id=1')
  await top(page).getByText('运行中').click()
  await expect(sheet(page)).toContainText('加载中')
  await expect(sheet(page)).toBeInViewport({ ratio: 0.99 })
  // Runs in the page, so that the tap follows immediately.
  const tapped = page.evaluate(async () => {
    const findOption = () => [...document.querySelectorAll('.popup-content .touch')].find(({ textContent }) => textContent!.includes('停用'))
    while (!findOption())
      await new Promise(requestAnimationFrame)
    const { x, y } = findOption()!.getBoundingClientRect()
    ;(document.elementFromPoint(x + 50, y + 20) as HTMLElement).click()
  })
  backend.release()
  await tapped
  await sheet(page).getByText('维修中').click()
  const { id } = backend.store.device_status.find(({ name }) => name === '维修中')!
  await expect.poll(() => getParams(backend, '/device/edit_status')).toMatchObject([{ device_status_id: id }])
})
