import type { Page } from '@playwright/test'
import { service } from '../../src/enums/service'
import { expect, field, fieldInput, open, selectOption, sheet, tapVisible, test, top } from '../fixtures'

async function addContact(page: Page) {
  await top(page).getByText('请选择联系信息').click()
  await top(page).getByText('新增联系信息').click()
  await fieldInput(page, '联系人').fill('周先生')
  await fieldInput(page, '电话').fill('0512-6888')
  await top(page).getByText('保存').click()
  await expect(page.getByText('请选择地区').last()).toBeVisible()
  await selectOption(field(page, '地区'))
  await fieldInput(page, '地址').fill('长安街 1 号')
  await top(page).getByText('保存').click()
  await expect(top(page).getByText('周先生')).toBeVisible()
}

/** Enters the text of a QR code. In browsers, a prompt replaces the camera. */
async function scan(page: Page, text: string) {
  page.once('dialog', dialog => dialog.accept(text))
  await top(page).getByText('扫码添加').click()
}

test('a customer scans a product, submits the enterprise\'s own form only once, and finds the request in the history', async ({ page, address, backend }) => {
  backend.store.end_user[0].mobile = ''
  // Some backends send settings as strings.
  Object.assign(backend.store.enterprise[0], { enable_new_work_order: '1' })
  // Open another page first, to notice if back navigation closes one page too many.
  await page.goto(`${address}/#/packageSinglePage/SubmintSuccess`)
  await expect(page.getByText('提交成功').last()).toBeVisible()
  await open(page, `/packageSinglePage/ProductScanDetail?q=${encodeURIComponent('https://qr.example.test/#/s?qr_id=S1000')}`)
  await page.locator('uni-movable-view').getByText('报修').click()
  await page.getByText('确认', { exact: true }).click()
  await expect(top(page).getByText('报修产品').first()).toBeVisible()
  await expect(fieldInput(page, '联系人')).toHaveValue('张伟明')

  await scan(page, 'https://qr.example.test/#/s?qr_id=S1001')
  await expect(page.getByText('不属于同一个客户')).toBeVisible()
  await page.getByText('确认', { exact: true }).click()
  backend.next('/single/mini_find_single_by_code', { envelope: { success: true, data: [] } })
  await scan(page, 'https://qr.example.test/#/s?qr_id=S1001')
  await expect(page.getByText('未找到产品')).toBeVisible()
  await expect(page.getByText('未找到产品')).toBeHidden()
  backend.store.single.find(({ qr_id }) => qr_id === 'S1001')!.code = ''
  await scan(page, 'https://qr.example.test/#/s?qr_id=S1001')
  await expect(page.getByText('未找到产品')).toBeVisible()
  await scan(page, 'https://qr.example.test/#/s?qr_id=S2001')
  await expect(page.getByText('没有找到产品信息')).toBeVisible()

  await fieldInput(page, '电话').fill('')
  await top(page).getByText('提交').click()
  await expect(page.getByText('请完善联系人信息')).toBeVisible()
  await fieldInput(page, '电话').fill('13620000000')
  await top(page).getByText('提交').click()
  await expect(page.getByText('请填写故障描述')).toBeVisible()
  await fieldInput(page, '故障描述').fill('主轴异响')

  backend.next('/new_feedback/add_single_without_login', { status: 500 })
  await top(page).getByText('提交').click()
  await expect(page.getByText('错误代码：500')).toBeVisible()
  // In the meantime, the enterprise has added a block at the top of the form.
  backend.store.feedback_type[0].form.unshift(['goods', '需要的备件', 2])
  backend.next('/new_feedback/add_single_without_login', { envelope: { success: false, msg: '表单已更新' } })
  await top(page).getByText('提交').click()
  await expect(top(page).getByText('需要的备件').first()).toBeVisible()
  await expect(fieldInput(page, '故障描述')).toHaveValue('主轴异响')
  await expect(fieldInput(page, '电话')).toHaveValue('13620000000')
  backend.next('/new_feedback/add_single_without_login', { delay: 500 })
  await top(page).getByText('提交').dblclick()
  await expect(page).toHaveURL(/ProductScanDetail/)
  const savedRequests = backend.store.feedback.filter(({ linkman_mobile }) => linkman_mobile === '13620000000')
  expect(savedRequests).toEqual([expect.objectContaining({
    single_ids: [1],
    new_feedback_type_id: 1,
    end_user_id: 55,
    enterprise_id: 1,
    address: '长江北路 228 号',
  })])

  await page.getByText('维修记录').click()
  await page.getByText(savedRequests[0].code).click()
  await expect(top(page).getByText('提交服务申请', { exact: true })).toBeVisible()
  await expect(top(page).getByText(savedRequests[0].code)).toBeVisible()
  await expect(top(page).getByText('编号 LZ2400101')).toBeVisible()
  await page.goBack()
  await page.getByText(backend.store.flow_order[0].code).click()
  await expect(top(page).getByText('操作完成等待客户确认！')).toBeVisible()
  await page.goBack()

  await page.getByText('产品信息').click()
  await page.locator('uni-movable-view').getByText('报修').click()
  // A tap on the selected type deselects it.
  await sheet(page).getByText('设备报修').click()
  await page.getByText('确认', { exact: true }).click()
  // The title of the sheet, and an error with the same text.
  await expect(page.getByText('请选择反馈类型')).toHaveCount(2)
  // Wait until the error disappears. Otherwise, the next tap would be the second one of a double tap.
  await expect(page.getByText('请选择反馈类型').filter({ visible: true })).toHaveCount(1)
  await sheet(page).getByText('设备报修').click()
  await page.getByText('确认', { exact: true }).click()
  await expect(page).toHaveURL(/FeedbackData/)
  await page.reload()
  await expect(top(page).getByText('设备报修')).toBeVisible()
  await expect(top(page).getByText('编号 LZ2400101')).toBeVisible()
  await expect(fieldInput(page, '联系人')).toHaveValue('张伟明')
  expect(backend.calls.filter(({ params }) => params.token)).toEqual([])
})

test('a customer adds a contact, requests a repair only once, and sees a confirmation', async ({ page, address, backend }) => {
  backend.store.end_user_address = []
  await page.goto(`${address}/#/packageSinglePage/SubmintSuccess`)
  await expect(page.getByText('提交成功').last()).toBeVisible()
  await open(page, '/packageSinglePage/portal/RepairInfo?enterpriseId=1&userId=55&repairType=2')
  await scan(page, 'https://qr.example.test/#/s?qr_id=S1000')
  await expect(top(page).getByText('立式加工中心')).toBeVisible()
  await top(page).locator('textarea').fill('主轴异响')
  await top(page).getByText('提交').click()
  await expect(page.getByText('请选择联系信息').last()).toBeVisible()

  await addContact(page)
  // A deleted contact must not be submitted.
  await top(page).getByText('修改', { exact: true }).click()
  await top(page).getByLabel('修改周先生').click()
  await top(page).getByLabel('更多').click()
  await tapVisible(page, '删除')
  await page.getByText('真的要删除').waitFor()
  await tapVisible(page, '删除')
  await expect(page).toHaveURL(/PortalContactAddress\?/)
  await page.goBack()
  await addContact(page)
  // The browser's forward button opens the list again, but it can no longer return a selection to the form.
  await page.goForward()
  await expect(page.getByText('此页面的内容已失效，请重新打开')).toBeVisible()
  await expect(top(page).getByText('周先生')).toBeVisible()
  // The contact belongs to the customer in the link.
  expect(backend.store.end_user_address).toMatchObject([{ end_user_id: 55 }])
  await expect(top(page).locator('textarea')).toHaveValue('主轴异响')

  backend.next('/feedback/customer_add', { delay: 500 })
  await top(page).getByText('提交').dblclick()
  await expect(page.getByText('您已提交维修申请')).toBeVisible()
  expect(backend.store.feedback.filter(({ content }) => content === '主轴异响')).toEqual([
    expect.objectContaining({
      single_ids: [1],
      customer_id: 1,
      linkman_name: '周先生',
      address: '长安街 1 号',
      service_type: service.WORKORDER_TYPE.STANDARD.v,
    }),
  ])
  await top(page).getByLabel('返回').click()
  await expect(page).toHaveURL(/SubmintSuccess/)
})

test('scrolls to a missing value, even if it isn\'t an input', async ({ page, address, backend }) => {
  backend.store.end_user_address = []
  await page.setViewportSize({ width: 375, height: 480 })
  for (const [route, title, expectedMessage] of [
    ['portal/FeedbackData?enterpriseId=1&feedbackType=2&from=portal', '待安装商品', '请选择商品'],
    ['portal/RepairInfo?enterpriseId=1&repairType=3', '联系信息', '请选择联系信息'],
    ['portal/sendRepair/SendRepairService?enterpriseId=1', '商品', '请添加需要寄修的商品'],
  ]) {
    await page.goto('about:blank')
    await page.goto(`${address}/#/packageSinglePage/${route}`)
    const card = top(page).getByText(new RegExp(`^\\*${title}$`))
    await expect(card, route).toBeVisible()
    await top(page).locator('.form-row').last().scrollIntoViewIfNeeded()
    await expect(card, route).not.toBeInViewport()
    await top(page).getByText('提交').click()
    await expect(page.getByText(expectedMessage).last()).toBeVisible()
    await expect(card, route).toBeInViewport()
  }
})

test('customer pages offer a retry if loading fails', async ({ page, address, backend }) => {
  const getCode = (id: string) => encodeURIComponent(`https://qr.example.test/#/s?qr_id=${id}`)
  for (const [route, path, text] of [
    [`ProductScanDetail?q=${getCode('S1000')}`, '/single/mini_single_feedback_data', '立式加工中心'],
    [`GoodsScanDetail?q=${getCode('G1')}`, '/goods/mini_goods_data', backend.store.goods[0].name],
    [`ProductScanTraceability?code=ZS${backend.store.single[0].code}&enterprise_id=1`, '/traceability_code/traceability_detail_and_goods_by_code', '床身加工'],
    ['KnowledgeDetail?id=1', '/knowledge/public/detail', backend.store.knowledge[0].title],
    ['RemoteSignDetail?work_order_id=9&type_id=3&enterprise_id=1', '/single/work_order_finish_detail', '￥30'],
    ['portal/FeedbackData?enterpriseId=1&feedbackType=2&from=single', '/new_feedback/get_create_form_config', '待安装商品'],
  ]) {
    backend.next(path, { status: 500 })
    await page.goto('about:blank')
    await page.goto(`${address}/#/packageSinglePage/${route}`)
    await page.getByText('重试').click()
    await expect(page.getByText(text).first(), route).toBeVisible()
  }
})

test('links with invalid parameters only show an error, and staff in the same browser stay signed in', async ({ signedIn: page, address, backend }) => {
  const token = backend.store.session[0].token
  const markup = encodeURIComponent('1"><img src=x onerror=alert(1)>')
  page.on('dialog', () => { throw new Error('a link ran a script') })
  for (const [route, expectedMessage] of [
    ['portal/FeedbackData?enterpriseId=1&feedbackType=1&from=../x', '二维码参数错误'],
    ['portal/RepairInfo?enterpriseId=1&repairType=constructor', '二维码参数错误'],
    ['portal/FeedbackData?enterpriseId=1&feedbackType=1%26enterprise_id%3D2&from=single', '二维码参数错误'],
    [`portal/RepairInfo?enterpriseId=${markup}&repairType=1`, '二维码参数错误'],
    ['FeedbackBySingle?enterpriseId=1&pageType=__proto__', '二维码参数错误'],
    [`FeedbackByEnterprise?enterpriseId=${markup}`, '二维码参数错误'],
    ['ProductScanDetail?q=%25E0%25A4%25A', '暂无数据'],
  ]) {
    await open(page, `/packageSinglePage/${route}`)
    await expect(page).toHaveURL(new RegExp(route.split('?')[0]))
    await expect(top(page).locator('.list-foot'), route).toContainText(expectedMessage)
  }
  await page.goto('about:blank')
  await page.goto(
    `${address}/#/packageSinglePage/portal/PortalContactAddress?userId=55&enterpriseId=2&pageType=1&mallOrderId=9&isMall=true`,
    { waitUntil: 'commit' },
  )
  await expect(top(page).getByText('此页面的内容已失效')).toBeVisible()
  await page.goto('about:blank')
  await page.goto(`${address}/#/packageSinglePage/ProductComplaint`, { waitUntil: 'commit' })
  await expect(top(page).getByText('此页面的内容已失效，请重新打开')).toBeVisible()
  expect(backend.calls.map(({ path }) => path).filter(path => /feedback|single|end_user|mall/.test(path))).toEqual([])

  await page.goto('about:blank')
  await page.goto(`${address}/#/packageCRM/customer/List`)
  await expect(page.getByText(/有限公司/).first()).toBeVisible()
  expect(backend.calls.findLast(({ path }) => path === '/customer/list')!.params).toMatchObject({ token, enterprise_id: 1 })
})
