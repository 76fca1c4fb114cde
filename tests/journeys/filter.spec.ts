import type { Page } from '@playwright/test'
import { chooseOnWheel, expect, getParams, open, tap, test, top } from '../fixtures'

/** The innermost sheet with this title, because other sheets open inside the filter sheet. */
const sheet = (page: Page, title: string) => top(page).locator('.popup-content', { hasText: title }).last()
const sheetButton = (page: Page, title: string, text: string) => sheet(page, title).getByText(text, { exact: true }).last()
const conditionRow = (page: Page, title: string) => top(page).locator('.filter-row', { has: page.getByText(title, { exact: true }) })

async function openFilter(page: Page) {
  await top(page).getByText('打开筛选').click()
  await expect(sheet(page, '筛选')).toBeInViewport({ ratio: 0.9 })
}

async function submit(page: Page) {
  await sheetButton(page, '筛选', '确定').click()
  await expect(sheet(page, '筛选')).not.toBeInViewport()
  return JSON.parse((await top(page).locator('.filter-condition').textContent())!)
}

test('submits each type of condition with its own keys', async ({ signedIn: page, backend }) => {
  await open(page, '/packageGallery/Filter')
  await openFilter(page)
  await tap(page, '我负责的')
  await tap(page, '新客户')
  await sheetButton(page, '筛选', '重点客户').click()
  await conditionRow(page, '客户名').locator('input').fill('华东')
  await conditionRow(page, '金额').locator('input').last().pressSequentially('20。5')
  await conditionRow(page, '保修年限').locator('input').first().fill('2')

  await conditionRow(page, '单据类别').click()
  await expect(page.getByText('请先选择类别!')).toBeVisible()
  await tap(page, '出入库')
  await sheetButton(page, '请选择出入库', '确定').click()
  await tap(page, '单据类别')
  await sheetButton(page, '请选择单据类别', '确定').click()
  await tap(page, '地址')
  await chooseOnWheel(page, '北京市')
  await tap(page, '商品分类')
  await tap(page, '机床')
  await tap(page, '加工中心')
  await tap(page, '颜色')
  await tap(page, '蓝')
  await sheetButton(page, '请选择颜色', '确认').click()

  await tap(page, '负责人')
  await expect(page).toHaveURL(/UserSelector/)
  await top(page).getByText('何静', { exact: true }).click()
  await expect(conditionRow(page, '负责人')).toContainText('何静')
  await tap(page, '商品')
  await expect(page).toHaveURL(/GoodsSelector/)
  await top(page).getByText('刀柄', { exact: true }).click()
  await expect(conditionRow(page, '商品')).toContainText('刀柄')

  const condition = await submit(page)
  // By default, the whole province is selected.
  expect(condition).not.toHaveProperty('city_code')
  expect(condition).toMatchObject({
    radio_button: 1,
    check_box: [4, 5],
    input: '华东',
    number_range_end: 20.5,
    e___2_start: 2,
    my_picker: 1,
    kind: 11,
    province_code: 110000,
    multi_picker: 12,
    multi_select: [2],
    work_chat_user_name: backend.store.user.find(({ real_name }) => real_name === '何静')!.id,
    goods_name: expect.any(Number),
  })
})

test('loads the list with the entered conditions, and without them after a reset', async ({ signedIn: page, backend }) => {
  const getLastParams = () => getParams(backend, '/customer/list').at(-1)
  const { name } = backend.store.field.find(({ label }) => label === '员工人数')!
  await open(page, '/packageCRM/customer/List')
  await top(page).getByLabel('筛选').click()
  await tap(page, '启用')
  await sheetButton(page, '筛选', '重点客户').click()
  await conditionRow(page, '员工人数').locator('input').first().fill('50')
  await sheetButton(page, '筛选', '确定').click()
  await expect.poll(getLastParams).toMatchObject({ pageNo: 1, is_enable: 1, tag_ids: [expect.any(Number)], [`${name}_start`]: 50 })
  expect(getLastParams()).not.toHaveProperty(`${name}_end`)

  await top(page).getByLabel('筛选').click()
  await sheetButton(page, '筛选', '重置').click()
  await expect.poll(getLastParams).not.toHaveProperty('is_enable')
  expect(getLastParams()).not.toHaveProperty(`${name}_start`)
})

test('a date range covers one day by default, and a reset removes it', async ({ signedIn: page }) => {
  await open(page, '/packageGallery/Filter')
  await openFilter(page)
  await tap(page, '开始时间')
  await sheetButton(page, '请选择开始时间', '确定').click()
  const { date_time_picker_start: start, date_time_picker_end: end } = await submit(page)
  expect(Date.parse(end) - Date.parse(start)).toBe(864e5)

  await openFilter(page)
  await expect(conditionRow(page, '开始时间')).toContainText(start.slice(0, 4))
  await sheetButton(page, '筛选', '重置').click()
  await expect(top(page).locator('.filter-condition')).toHaveText('没有条件')
  await openFilter(page)
  await expect(conditionRow(page, '开始时间')).toContainText('请选择')
  expect(await submit(page)).not.toHaveProperty('date_time_picker_start')
})

test('stores which conditions are visible, and keeps the selection open if saving fails', async ({ signedIn: page, backend }) => {
  await open(page, '/packageGallery/Filter')
  await openFilter(page)
  await conditionRow(page, '客户名').locator('input').fill('华东')
  expect(await submit(page)).toHaveProperty('input', '华东')
  await openFilter(page)
  await conditionRow(page, '手机号').locator('input').fill('139')
  await tap(page, '添加筛选条件')
  const editor = sheet(page, '请选择筛选条件')
  for (const title of ['客户名', '保修年限'])
    await editor.getByText(title, { exact: true }).click()
  backend.next('/filter_condition_config/save', { status: 500, body: '' })
  await editor.getByText('确认').click()
  await expect(editor).toBeInViewport()
  await editor.getByText('确认').click()
  await expect(editor).not.toBeInViewport()
  await expect(conditionRow(page, '客户名')).toHaveCount(0)
  // Hidden conditions no longer apply. Text that the user hasn't submitted doesn't apply yet.
  await expect(top(page).locator('.filter-condition')).not.toContainText(/华东|139/)
  expect(Object.values(await submit(page))).toContain('139')

  await page.reload()
  await openFilter(page)
  await expect(conditionRow(page, '手机号')).toHaveCount(1)
  await expect(conditionRow(page, '合同原件编号')).toHaveCount(1)
  for (const title of ['客户名', '保修年限'])
    await expect(conditionRow(page, title)).toHaveCount(0)
})

test('reloads the saved choice of visible conditions after a failure, so that the user can\'t overwrite it', async ({ signedIn: page, backend }) => {
  const hidden = { searchKey: 'customer_is_enable', isShow: false }
  const [{ id: user_id, enterprise_id }] = backend.store.user
  backend.store.layout.push({
    kind: 'filter_condition_config',
    name: 'customer',
    enterprise_id,
    user_id,
    json_data: JSON.stringify([hidden]),
  })
  for (const status of [500, 502])
    backend.next('/filter_condition_config/detail', { status })
  await open(page, '/packageCRM/customer/List')
  await expect(page.getByText('错误代码：500')).toBeVisible()
  await top(page).getByLabel('筛选').click()
  await expect(page.getByText('错误代码：502')).toBeVisible()
  await tap(page, '添加筛选条件')
  await sheetButton(page, '请选择筛选条件', '确认').click()
  await expect(sheet(page, '请选择筛选条件')).not.toBeInViewport()
  expect(JSON.parse(backend.store.layout.at(-1)!.json_data)).toContainEqual(hidden)
})

test('waits for the extension fields, so that a new choice of visible conditions doesn\'t hide them', async ({ signedIn: page, backend }) => {
  const { name: searchKey } = backend.store.field.find(({ label }) => label === '员工人数')!
  await page.route('**/field/list', route => route.fulfill({ status: 500 }))
  await open(page, '/packageCRM/customer/List')
  await top(page).getByLabel('筛选').click()
  await tap(page, '添加筛选条件')
  const retryButton = sheetButton(page, '请选择筛选条件', '重试')
  await expect(retryButton).toBeVisible()
  await page.unroute('**/field/list')
  backend.next('/field/list', { delay: 1000 })
  await retryButton.click()
  await sheetButton(page, '请选择筛选条件', '确认').click()
  await expect(sheet(page, '请选择筛选条件')).not.toBeInViewport()
  expect(JSON.parse(backend.store.layout.at(-1)!.json_data)).toContainEqual({ searchKey, isShow: true })
})

test('back navigation closes the top sheet first', async ({ signedIn: page }) => {
  await open(page, '/packageGallery/Filter')
  await openFilter(page)
  await tap(page, '出入库')
  await expect(sheet(page, '请选择出入库')).toBeInViewport()
  await page.goBack()
  await expect(sheet(page, '请选择出入库')).not.toBeInViewport()
  await expect(sheet(page, '筛选')).toBeInViewport()
  await page.goBack()
  await expect(sheet(page, '筛选')).not.toBeInViewport()
  await expect(page).toHaveURL(/packageGallery\/Filter/)
})
