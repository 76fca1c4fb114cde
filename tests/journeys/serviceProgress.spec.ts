import type { Page } from '@playwright/test'
import type { Backend } from '../../backend'
import { service } from '../../src/enums/service'
import { addVoucher, expect, returnToApp, sendStringIds, sign, tap, test, top } from '../fixtures'

async function signQuotation(page: Page) {
  await top(page).getByText('请点击签字').click()
  await expect(page).toHaveURL(/SignPageApp/)
  await sign(page)
  await tap(page, '确定')
  await expect(top(page).locator('uni-image img[src*="/files/"]')).toBeAttached()
}

test('a customer sends in a product for repair, signs the quotation, pays and rates the service', async ({ page, address, backend }) => {
  backend.store.end_user[0].subscribe = 1
  await page.goto(`${address}/#/packageGallery/Portal`)
  backend.next('/feedback/field', { status: 500 })
  await tap(page, '寄修服务')
  await tap(page, '其他填写项加载失败，点击重试')
  await expect(top(page).getByText('停机情况')).toBeVisible()
  await expect(top(page).getByText('商品编号 LZ2400101')).toBeVisible()
  await tap(page, '提交')
  await expect(page.getByText('请填写故障描述')).toBeVisible()
  await top(page).locator('textarea').first().fill('开机后主轴异响')
  await tap(page, '提交')

  await expect(top(page).getByText('提交寄修申请', { exact: true })).toBeVisible()
  await expect(top(page).getByText('开机后主轴异响')).toBeVisible()
  // From here on, the customer only has the link, without stored data.
  await page.evaluate(() => [localStorage, sessionStorage].forEach(storage => storage.removeItem('portal_enterprise')))
  await page.reload()
  await tap(page, '填写快递单号')
  await tap(page, '提交')
  await expect(page.getByText('请填写快递单号')).toBeVisible()
  await top(page).locator('input').fill('SF1406600001111')
  backend.next('/feedback/progress', { status: 500 })
  await tap(page, '提交')
  await expect(top(page).getByText('加载失败')).toBeVisible()
  // While the progress is unknown, the customer can't submit a second parcel number.
  await top(page).getByText('填写快递单号').click({ force: true })
  await tap(page, '重试')

  // In the meantime, the enterprise has received the machine, found the fault and sent a quotation.
  await expect(top(page).getByText('SF1406600001111').first()).toBeVisible()
  await tap(page, '检测详情')
  await expect(top(page).getByText('拆检后确认密封圈老化')).toBeVisible()
  await expect(top(page).getByText('异常', { exact: true })).toHaveCount(2)
  await page.goBack()
  // Scroll before the tap. Otherwise the browser wouldn't restore this position later.
  await top(page).getByText('我要付款').scrollIntoViewIfNeeded()
  await tap(page, '我要付款')
  await expect(top(page).getByText('￥110')).toBeVisible()
  await tap(page, '支付')
  await expect(page.getByText('请填写客户签字')).toBeVisible()
  await signQuotation(page)
  await tap(page, '支付')

  await expect(page).toHaveURL(/SendRepairPay/)
  await expect(top(page).getByText('￥110')).toBeVisible()
  // The app closes the message early. Otherwise it would appear on the payment page, as if the payment was done.
  await expect(page.getByText('提交成功')).toBeHidden({ timeout: 1000 })
  await tap(page, '支付成功')
  await expect(page.getByText('请上传支付凭证!')).toBeVisible()
  await addVoucher(page)
  backend.next('/send_repair/pay_quotation', { delay: 800 })
  await top(page).getByText('支付成功', { exact: true }).dblclick()
  await expect(top(page).getByText('报价单已签字付款，请等待师傅维修！')).toBeInViewport()
  expect(backend.calls.filter(({ path }) => path === '/send_repair/pay_quotation')).toHaveLength(1)
  expect(backend.calls.filter(({ path }) => path === '/upload/file').map(({ params }) => Number(params.enterprise_id))).toEqual([1, 1])

  await tap(page, '我要评价')
  await top(page).getByLabel('4星').first().click()
  await tap(page, '提交')
  await expect(page.getByText('第1题您对本次服务是否满意必须填写。')).toBeVisible()
  await tap(page, '非常满意')
  await tap(page, '正常')
  await tap(page, '0')
  backend.next('/send_repair/auto_visit', { status: 500 })
  await tap(page, '提交')
  await expect(page.getByText('请求异常，错误代码：500')).toBeVisible()
  await tap(page, '提交')
  await expect(top(page).getByText('感谢您给予我们评价')).toBeVisible()
  expect(backend.store.send_repair[0].answers).toMatchObject([{ the_key: 1 }, { the_key: 4 }, { the_key: 1 }, { the_key: 0 }])
  expect(backend.calls.filter(({ params }) => params.token)).toEqual([])
})

test('a customer signs a quotation only after reviewing its latest changes, and opens the details of a finished order', async ({ page, address, backend }) => {
  const config_json = { enable_need_customer_sign_confirm: true }
  backend.store.flow_order[0].results[1].config_json = config_json
  await page.goto(`${address}/#/packageGallery/Portal`)
  await tap(page, '报价待签字')
  const quotation = '/new_work_order/quotation_detail'
  // The enterprise hasn't configured the items of the quotation.
  backend.next(quotation, { envelope: {
    success: true,
    data: { config_json, form_json: '[]', goods_list: [{ number: 2, sale_price: 30 }], off_price: 1 },
  } })
  await tap(page, '服务报价')
  await expect(top(page).getByText('￥59')).toBeVisible()
  // The page reloads the quotation when the customer returns from signing, and before it submits.
  const updateMessage = page.getByText('内容已更新，请核对后再提交')
  await signQuotation(page)
  await expect(updateMessage).toBeVisible()
  await expect(updateMessage).toBeHidden()
  backend.next(quotation, { cut: true })
  await tap(page, '确认')
  await expect(page.getByText('您似乎断开了网络连接')).toBeVisible()
  // The service may change although the total is the same. The extension fields describe it, too.
  const extensionFields = [['e___1', '质保期', 'text_ipt'], ['e___2', '检测报告', 'file'], ['e___3', '设备图片', 'banner']]
    .map(([name, label, type]) => ({ name, label, type }))
  const form_json = [
    { name: 'service_list', label: '服务项目', is_enable: 1, is_system_definition: 1 },
    { name: 'totalCost', label: '合计', is_enable: 2, is_system_definition: 1 },
    ...extensionFields.map(({ name, label }) => ({ name, label, is_enable: 1, is_system_definition: 2 })),
  ]
  // Signatures in file URLs and the update time of a linked record differ in each response. They don't count as
  // changes.
  let responseCount = 0
  const getSignedUrl = (name: string) => `${address}/${name}?sign=${responseCount}`
  const createQuotation = (name: string, warranty: string) => ({ envelope: { success: true, data: {
    config_json,
    form_json,
    service_list: [{ service: { name }, number: 1, sale_price: 300 }],
    fieldValueList: extensionFields.map((field, index) => ({
      field,
      field_name: field.name,
      the_value: [
        `见 https://lz.test/?id=5 ，${warranty}`,
        JSON.stringify([{ url: 'report.pdf', full_url: getSignedUrl('report.pdf') }]),
        JSON.stringify([getSignedUrl('device.png')]),
      ][index],
      association_data: { updated_at: ++responseCount },
    })),
  } } })
  for (const [name, warranty] of [['全新主轴', '一年'], ['翻新主轴', '一年'], ['翻新主轴', '三个月']]) {
    backend.next(quotation, createQuotation(name, warranty))
    await tap(page, '确认')
    await expect(updateMessage).toBeVisible()
    await expect(top(page).getByText(name)).toBeVisible()
    await expect(top(page).getByText(warranty)).toBeVisible()
  }
  await expect(top(page).getByText('￥300').last()).toBeVisible()
  // The enterprise hides the total.
  await expect(top(page).getByText('费用合计')).toBeHidden()
  backend.next(quotation, createQuotation('翻新主轴', '三个月'))
  await tap(page, '确认')
  await expect(top(page).getByText('客户已签字！')).toBeVisible()
  await top(page).getByText(/^维修师傅/).click()
  await expect(top(page).getByText('备件小计：￥10.5')).toBeVisible()
  await page.goBack()
  await page.goBack()

  await tap(page, '工单进度')
  backend.next('/work_order_type/get_form_config', { status: 500 })
  await tap(page, '查看详情')
  await expect(top(page).getByText('工单处理详情')).toBeVisible()
  await tap(page, '处理结果加载失败，点击重试')
  await expect(top(page).getByText('无客户签名')).toBeVisible()
  await expect(top(page).getByText('备件小计：￥59')).toBeVisible()
})

test('a customer sees how a request was solved', async ({ page, address, backend }) => {
  const field = { id: 1, name: 'e___1', label: '解决方式', type: 'text_ipt' }
  const ext_field = [{ field, field_name: field.name, the_value: '远程指导' }]
  backend.next('/feedback/progress', { envelope: { success: true, data: {
    feedback: {},
    log_list: { data: [{ operation_type: 80, content: '复位后恢复正常', node_info: { json: { ext_field } } }] },
  } } })
  await page.goto(`${address}/#/packageSinglePage/FeedbackOrderProgress?id=3&data_type=2&enterpriseId=1`)
  await tap(page, '查看详情')
  await expect(top(page).getByText('复位后恢复正常')).toBeVisible()
  await expect(top(page).getByText('远程指导')).toBeVisible()
})

test('a customer enters a parcel number, and pays the latest price after the inspection', async ({ page, address, backend }) => {
  await page.goto(`${address}/#/packageGallery/Portal`)
  await tap(page, '寄件与付款')
  await expect(top(page).getByText('填写快递单号')).toBeVisible()
  await page.reload()
  await tap(page, '填写快递单号')
  await top(page).locator('input').fill('YT20260001')
  backend.hold('/new_work_order/send_goods_to_merchant')
  await tap(page, '提交')
  // Back navigation is blocked while the request is pending, and works again afterwards. After the reload, only the
  // browser's history contains the previous page.
  await page.goBack()
  backend.release()
  await expect(page).toHaveURL(/FeedbackOrderProgress/)
  await top(page).getByLabel('返回').click()
  await tap(page, '寄件与付款')
  await expect(top(page).getByText('付款金额：118.00元')).toBeVisible()
  await tap(page, '我要付款')
  await expect(top(page).getByText('￥118')).toBeVisible()
  await expect(top(page).locator('img[src*="qr/wechat"]')).toBeAttached()
  // The price rises while the customer pays in another app, and again while a request fails.
  const price = backend.store.flow_order[1].path[4].node_info!
  const updateMessage = page.getByText('支付金额已更新，请核对')
  price.money = 138
  await returnToApp(page)
  await expect(updateMessage).toBeVisible()
  await expect(top(page).getByText('￥138')).toBeVisible()
  await addVoucher(page)
  await expect(updateMessage).toBeHidden()
  backend.hold('/new_work_order/pay', { status: 500 })
  await tap(page, '支付成功')
  price.money = 148
  backend.release()
  await expect(updateMessage).toBeVisible()
  await expect(top(page).getByText('￥148')).toBeVisible()
  await tap(page, '支付成功')
  await expect(top(page).getByText('已付款')).toBeVisible()
  await expect(top(page).getByText('SF1406633312346')).toBeVisible()
})

/**
 * Submits twice with a bad connection. The first request fails, and the second one succeeds, but its response is lost.
 */
async function submitWithBadConnection(page: Page, backend: Backend, path: string, button: string, expectedText: string) {
  for (const isDone of [false, true]) {
    backend.next(path, { cut: true, isDone })
    await tap(page, button)
    await expect(page.getByText('可能已经提交')).toBeVisible()
    await page.getByText('确认', { exact: true }).click()
  }
  await expect(top(page).getByText(expectedText)).toBeVisible()
  await expect(top(page).getByText(button, { exact: true })).toBeHidden()
}

test('a customer can\'t pay twice after a lost response or in a second window', async ({ page, address, backend }) => {
  // All steps before the payment are done.
  backend.store.flow_order[1].path.slice(0, 4).forEach((node) => { node.is_exec = 1 })
  const otherWindow = await page.context().newPage()
  for (const window of [otherWindow, page]) {
    await window.goto(`${address}/#/packageGallery/Portal`)
    await tap(window, '寄件与付款')
    await tap(window, '我要付款')
    await expect(top(window).getByText('支付成功')).toBeVisible()
  }
  await addVoucher(page)
  // After the failure, the progress has to load before the customer can pay again.
  backend.next('/new_work_order/pay', { status: 500 })
  backend.next('/feedback/progress', { status: 500 })
  await tap(page, '支付成功')
  await tap(page, '重试')
  await submitWithBadConnection(page, backend, '/new_work_order/pay', '支付成功', '支付状态')

  await returnToApp(otherWindow)
  await expect(top(otherWindow).getByText('支付成功')).toBeHidden()
  for (const window of [otherWindow, page]) {
    await window.goBack()
    await expect(top(window).getByText('已付款')).toBeVisible()
  }
})

test('shows the payment status after paying on a page that was opened by a link', async ({ page, address, backend }) => {
  await sendStringIds(page)
  // All steps before the payment are done.
  backend.store.flow_order[1].path.slice(0, 4).forEach((node) => { node.is_exec = 1 })
  await page.goto(`${address}/#/packageSinglePage/portal/sendRepair/SendRepairPay?id=10&data_type=5&enterpriseId=1&node_id=5&end_user_id=55&enterprise_id=1`)
  await addVoucher(page)
  await tap(page, '支付成功')
  await expect(top(page).getByText('支付状态')).toBeVisible()
  await expect(top(page).getByText('支付成功')).toBeHidden()
})

test('after a lost response, shows what has been submitted, or keeps the entered values', async ({ page, address, backend }) => {
  await page.goto(`${address}/#/packageGallery/Portal`)
  await tap(page, '客户评价')
  await tap(page, '非常满意')
  await top(page).getByLabel('4星').first().click()
  await tap(page, '正常')
  await tap(page, '0')
  await top(page).locator('textarea').fill('周末也请上门')
  await submitWithBadConnection(page, backend, '/new_work_order/auto_visit', '提交', '进行了提交')
  expect(backend.store.flow_order[0].answers?.map(({ the_key }) => the_key)).toEqual([1, 4, 1, 0, '周末也请上门'])

  // A repair by mail, for which the customer has signed the quotation, but hasn't paid yet.
  const [request] = backend.store.feedback
  request.service_type = service.WORKORDER_TYPE.SEND_REPAIR.v
  backend.store.send_repair.push({
    id: 1,
    feedback_id: request.id,
    enterprise_id: 1,
    status: service.WORK_ORDER_SEND_REPAIR_STATUS.WAIT_PAY.v,
    sign: `${address}/img/signature`,
    log: [{ operation_type: service.SEND_REPAIR_PROSGRESS_STATUS.WAIT_REPAIR.v }],
    created_at: '',
    del: 2,
  })
  await page.goto(`${address}/#/packageSinglePage/portal/sendRepair/SendRepairProgress?id=${request.id}&data_type=2&enterpriseId=1`)
  await tap(page, '我要付款')
  await tap(page, '支付')
  await expect(page).toHaveURL(/SendRepairPay/)
  expect(backend.calls.filter(({ path }) => path === '/send_repair/confirm_quotation')).toHaveLength(1)
  await page.reload()
  await addVoucher(page)
  await submitWithBadConnection(page, backend, '/send_repair/pay_quotation', '支付成功', '订单状态')
  await page.goBack()
  await expect(top(page).getByText('报价单已签字付款，请等待师傅维修！')).toBeVisible()
  await expect(page.getByText('此页面的内容已失效')).toHaveCount(0)
})

test('a follow-up call overwrites neither the customer\'s rating nor the note of a colleague', async ({ page, address, backend }) => {
  const [order] = backend.store.flow_order
  const updateMessage = page.getByText('已有新的评价或回访，请核对')
  const open = () => page.goto(`${address}/#/packageSinglePage/Research?id=${order.id}&ftype=3&type=3`)
  await open()
  await tap(page, '非常不满意')
  await top(page).getByLabel('1星').first().click()
  await tap(page, '仍有故障')
  await tap(page, '3')
  await top(page).locator('textarea').last().fill('客户要求周末上门')
  // In the meantime, the customer rates the service.
  const answers = [{ question_id: 1, the_key: 1 }, { question_id: 7, the_key: '师傅很专业' }]
  Object.assign(order, { answers, auto_visit_time: '2026-01-05 10:00:00' })
  await tap(page, '提交')
  await expect(updateMessage).toBeVisible()
  await expect(top(page).locator('textarea').first()).toHaveValue('师傅很专业')
  await tap(page, '提交')
  await expect(page.getByText('提交成功').last()).toBeVisible()
  expect(order).toMatchObject({ answers, remark: '客户要求周末上门' })
  expect(backend.calls.findLast(({ path }) => path === '/new_work_order/re_visit')!.params.score).toBeNull()

  order.manual_visit_time = null
  await page.goto('about:blank')
  await open()
  await top(page).locator('textarea').last().fill('无人接听')
  // In the meantime, a colleague has called the customer, too.
  order.manual_visit_time = '2026-01-05 11:00:00'
  await tap(page, '提交')
  await expect(updateMessage).toBeVisible()
  await expect(top(page).getByText('提交', { exact: true })).toBeHidden()
  expect(order.remark).toBe('客户要求周末上门')
})
