import type { Locator, Page } from '@playwright/test'
import { crm } from '../../src/enums/crm'
import { service } from '../../src/enums/service'
import { button, expect, getParams, open, test, top } from '../fixtures'

/**
 * Taps the center of an element. Returns a function that taps the same position again. For the browser, the second tap
 * comes 200 ms after the first one, even if the next page takes longer to load.
 */
async function startDoubleTap(page: Page, target: Locator, device: string) {
  await target.click({ trial: true })
  const box = (await target.boundingBox())!
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2]
  const cdpSession = await page.context().newCDPSession(page)
  const start = Date.now() / 1000
  const tap = async (clickCount: number) => {
    const timestamp = start + clickCount * 0.2
    if (device === 'phone') {
      await cdpSession.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x, y }], timestamp })
      await cdpSession.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp: timestamp + 0.05 })
    }
    else {
      for (const type of ['mousePressed', 'mouseReleased'] as const)
        await cdpSession.send('Input.dispatchMouseEvent', { type, x, y, button: 'left', clickCount, timestamp })
    }
  }
  await tap(1)
  return () => tap(2)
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
