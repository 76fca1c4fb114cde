import { settingsOf } from '../../backend/records/enterprise'
import { expect, field, fieldInput, open, sendStringIds, test, top } from '../fixtures'

const formRoute = 'packageSinglePage/FeedbackBySingle?pageType=single&enterpriseId=1&qrId=S1000&singleProductId=1&customerId=1'

test('a customer submits a fault report only once, even on a slow network', async ({ page, address, backend }) => {
  await page.goto(`${address}/#/${formRoute}`)
  await expect(page.getByText('立式加工中心')).toBeVisible()
  await expect(fieldInput(page, '联系人')).toHaveValue('张伟明')

  await top(page).getByText('保存').click()
  await expect(page.getByText('请填写故障描述')).toBeVisible()
  await fieldInput(page, '故障描述').fill('主轴高速时异响')
  await fieldInput(page, '电话').fill('0512-6888')
  await top(page).getByText('保存').click()
  await expect(page.getByText('电话请填写正确数字')).toBeVisible()
  await fieldInput(page, '电话').selectText()
  // Copied phone numbers can contain invisible characters.
  await page.keyboard.insertText('\u202D0512 6888 1234\u202C ')

  backend.next('/feedback/customer_add', { delay: 500 })
  await top(page).getByText('保存').dblclick()
  await page.getByText('确认', { exact: true }).click()
  await expect(page).toHaveURL(/SubmintSuccess/)

  const [savedReport, ...duplicates] = backend.store.feedback.filter(({ content }) => content === '主轴高速时异响')
  expect(duplicates).toEqual([])
  expect(savedReport).toMatchObject({ single_ids: [1], linkman_mobile: '051268881234', address: '长江北路 228 号' })
  expect(backend.calls.filter(({ params }) => params.token)).toEqual([])
})

test('keeps the entered values if the product fails to load or the report is rejected', async ({ page, address, backend }) => {
  backend.next('/single/mini_single_feedback_data', { envelope: { data: {} } })
  await page.goto(`${address}/#/packageGallery/Portal`)
  await open(page, `/${formRoute.replace('customerId=1', 'userId=55')}`)
  await top(page).getByText('列表选择').click()
  await expect(page.getByText('请选择客户')).toBeVisible()
  await fieldInput(page, '故障描述').fill('开机后无显示')
  await fieldInput(page, '联系人').fill('李师傅')
  await fieldInput(page, '电话').fill('13620000000')
  await page.getByText('点击重试').click()
  await expect(page.getByText('立式加工中心')).toBeVisible()
  await expect(fieldInput(page, '联系人')).toHaveValue('李师傅')

  // The enterprise has added a field in the meantime.
  const { field: fields } = backend.store
  fields.push({
    ...fields.find(({ label }) => label === '停机情况')!,
    id: 902,
    name: 'e___902',
    label: '所在楼层',
    type: 'text_ipt',
    must_fill: 1,
  })
  backend.next('/feedback/customer_add', { envelope: { success: false, msg: '缺少所在楼层' } })
  await top(page).getByText('保存').click()
  await expect(page.getByText('缺少所在楼层')).toBeVisible()
  await fieldInput(page, '所在楼层').fill('3 楼')
  await expect(fieldInput(page, '故障描述')).toHaveValue('开机后无显示')
  await top(page).getByText('保存').click()
  await expect(page.getByText('稍后会跟您联系')).toBeVisible()
  expect(backend.store.feedback.at(-1)).toMatchObject({ content: '开机后无显示', linkman_name: '李师傅', single_ids: [1], customer_id: 1 })
  // Customers whose link contains their ID see the progress of the request, even if they go back from the message.
  await page.goBack()
  await expect(top(page).getByText('提交服务申请', { exact: true })).toBeVisible()
})

test('a customer can add the scanned product from the list, and remove it, if it fails to load', async ({ page, address, backend }) => {
  await sendStringIds(page)
  backend.next('/single/mini_single_feedback_data', { status: 500 })
  await page.goto(`${address}/#/${formRoute}`)
  await top(page).getByText('列表选择').click()
  await top(page).getByText('立式加工中心').first().click()
  await expect(top(page).getByText('立式加工中心')).toHaveCount(1)
  await top(page).getByLabel('移除立式加工中心').click()
  await fieldInput(page, '故障描述').fill('开机后无显示')
  await fieldInput(page, '联系人').fill('李师傅')
  await fieldInput(page, '电话').fill('13620000000')
  await top(page).getByText('保存').click()
  await expect(page.getByText('请选择报修产品!')).toBeVisible()

  // After a rejection, the form loads the product again. It doesn't return to the report.
  const other = backend.store.single.find(({ id, customer_id }) => customer_id === 1 && id !== 1)!
  await top(page).getByText('列表选择').click()
  await top(page).getByText(other.code).click()
  backend.next('/feedback/customer_add', { envelope: { success: false, msg: '系统繁忙' } })
  await top(page).getByText('保存').click()
  await expect(page.getByText('系统繁忙')).toBeVisible()
  await expect(top(page).getByText('点击重试')).toBeHidden()
  await top(page).getByText('保存').click()
  await expect(page.getByText('稍后会跟您联系')).toBeVisible()
  expect(backend.store.feedback.at(-1)!.single_ids).toEqual([other.id])
})

test('a customer reports a fault with the enterprise\'s QR code, and selects the product by category', async ({ page, address, backend }) => {
  settingsOf(backend.store, 1).enterprise_config.general_qr_repairs_goods_is_required = true
  backend.next('/enterprise_config/get_by_module', { status: 500 })
  backend.next('/feedback/field', { status: 500 })
  await page.goto(`${address}/#/packageSinglePage/FeedbackByEnterprise?enterpriseId=1`)
  await top(page).getByText('保存').click()
  await expect(page.getByText('报修表单加载失败，请点击重试')).toBeVisible()
  await page.getByText('报修表单加载失败，点击重试').click()
  await page.getByText('请选择产品').click()
  await expect(page.getByText('请先选择产品类别')).toBeVisible()
  await top(page).getByText('保存').click()
  await expect(page.getByText('请根据产品类别进行选择产品')).toBeVisible()

  await field(page, '产品类别').getByText('请选择').click()
  await page.getByText('备品备件').click()
  await page.getByText('取消', { exact: true }).last().click()
  await page.getByText('请选择产品').click()
  const goods = backend.store.goods.filter(({ category_id }) => category_id > 20 && category_id < 30).at(-1)!
  await top(page).getByText(goods.name, { exact: true }).first().click()
  await page.getByText(/^确定/).last().click()
  await expect(top(page).getByText(goods.name)).toBeVisible()

  await fieldInput(page, '故障描述').fill('需要更换')
  await fieldInput(page, '联系人').fill('周先生')
  await fieldInput(page, '电话').fill('0512-6888')
  await top(page).getByText('保存').click()
  await expect(page.getByText('稍后会跟您联系')).toBeVisible()
  const savedReport = backend.store.feedback.at(-1)!
  expect(savedReport).toMatchObject({ content: '需要更换', goods_ids: [goods.id], enterprise_id: 1 })
  await page.getByText('确认', { exact: true }).click()
  await expect(top(page).getByText(savedReport.code)).toBeVisible()
})
