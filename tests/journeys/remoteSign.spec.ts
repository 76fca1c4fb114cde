import { service } from '../../src/enums/service'
import { expect, sign, test, top } from '../fixtures'

const { HANDLE_OVER, WAIT_SIGN } = service.WORK_ORDER_STATUS

test('a customer signs only for the work and charges that the page has shown, and can\'t sign twice', async ({ page, address, backend }) => {
  const [order] = backend.store.work_order
  await page.goto(`${address}/#/packageSinglePage/RemoteSignDetail?work_order_id=9&type_id=3&enterprise_id=1`)
  await expect(page.getByText('￥30', { exact: true })).toBeVisible()
  await expect(page.getByText('主轴轴承需在三个月内更换，费用另计')).toBeVisible()
  await page.getByText('提交', { exact: true }).click()
  await expect(page.getByText('请填写客户签字')).toBeVisible()

  await page.getByText('点击此处签字').click()
  await expect(page).toHaveURL(/SignPageApp/)
  await sign(page)
  await top(page).getByText('确定').click()

  await expect(top(page).locator('uni-image img[src*="/files/"]')).toBeAttached()
  order.service_record.push({ name: '夜间上门', number: 1, sale_price: 180, total_money: 180 })
  backend.next('/single/work_order_finish_detail', { cut: true })
  await page.getByText('提交', { exact: true }).click()
  await expect(page.getByText('您似乎断开了网络连接')).toBeVisible()
  await page.getByText('提交', { exact: true }).click()
  await expect(page.getByText('内容已更新，请核对后再提交')).toBeVisible()
  await expect(page.getByText('￥210', { exact: true })).toBeVisible()
  // The work or the parts may have changed although the total is the same.
  order.finish_content = '主轴未更换，仅作清洁。'
  await page.getByText('提交', { exact: true }).click()
  await expect(page.getByText('主轴未更换')).toBeVisible()
  backend.store.goods.find(({ id }) => id === order.goods_record[0].goods_id)!.standard = '翻新'
  await page.getByText('提交', { exact: true }).click()
  await expect(page.getByText('翻新')).toBeVisible()
  expect(order.sign).toBe('')
  // The same amount in another format isn't a change.
  order.service_record.forEach(line => Object.assign(line, { total_money: `${line.total_money}.00` }))
  backend.next('/single/work_order_remote_sign', { delay: 1000 })
  await page.getByText('提交', { exact: true }).click()
  await expect(top(page).getByText('提交成功').last()).toBeVisible()
  expect(order).toMatchObject({ status: HANDLE_OVER.v, sign: expect.stringContaining('/files/') })
  expect(backend.calls.filter(({ params }) => params.token)).toEqual([])

  // The order is signed in another window while the page is open.
  order.status = WAIT_SIGN.v
  await page.goto('about:blank')
  await page.goto(`${address}/#/packageSinglePage/RemoteSignDetail?work_order_id=9&type_id=3&enterprise_id=1`)
  await expect(page.getByText('提交', { exact: true })).toBeVisible()
  order.status = HANDLE_OVER.v
  await page.getByText('提交', { exact: true }).click()
  await expect(page.getByText('提交', { exact: true })).toHaveCount(0)

  // The link contains a wrong `type_id`, but the page uses the type of the order, so that the charges stay visible.
  await page.goto('about:blank')
  await page.goto(`${address}/#/packageSinglePage/RemoteSignDetail?work_order_id=9&type_id=4&enterprise_id=1`)
  await expect(page.getByText('￥210', { exact: true })).toBeVisible()
  await expect(page.getByText('提交', { exact: true })).toHaveCount(0)

  // The enterprise has disabled the signature, so it isn't required.
  backend.store.work_order[1].status = WAIT_SIGN.v
  backend.next('/work_order_type/get_form_config', {
    envelope: { data: [{ name: 'customer_sign', label: '客户签字', is_enable: 2, must_fill: 1 }] },
  })
  await page.goto('about:blank')
  await page.goto(`${address}/#/packageSinglePage/RemoteSignDetail?work_order_id=10&type_id=3&enterprise_id=1`)
  await page.getByText('提交', { exact: true }).click()
  await expect(top(page).getByText('提交成功').last()).toBeVisible()
})
