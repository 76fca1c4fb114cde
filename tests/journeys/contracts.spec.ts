import type { Page } from '@playwright/test'
import type { Backend } from '../../backend'
import { settingsOf } from '../../backend/records/enterprise'
import { crm } from '../../src/enums/crm'
import { chooseOnWheel, expect, fieldByTitle, getParams, open, selectOption, sheet, tapVisible, test, top } from '../fixtures'

const { DRAFT, PASS, REJECT, WAIT } = crm.CONTRACT_STATUS

/** Row with this label and its value, on a card or a detail page. */
const valueRow = (page: Page, label: string) => top(page).getByText(label, { exact: true }).first().locator('xpath=ancestor::uni-view[1]')

async function type(page: Page, title: string, value: string) {
  await fieldByTitle(page, title).locator('input').fill(value)
}

async function expectValues(page: Page, values: Record<string, string>) {
  for (const [label, value] of Object.entries(values))
    await expect(valueRow(page, label)).toHaveText(new RegExp(`^${label}\\s*${value}$`))
}

async function selectCustomer(page: Page, { store }: Backend) {
  const { id, name } = store.customer[0]
  await fieldByTitle(page, '客户').getByText('请选择').click()
  await top(page).getByText(name).click()
  await expect(fieldByTitle(page, '联系人')).toContainText(store.linkman.find(row => row.customer_id === id && row.is_default === 1)!.name)
}

/** Selects goods with a price of 100. */
async function selectGoods(page: Page, { store }: Backend) {
  const goods = store.goods.find(({ name }) => name === '联轴器')!
  goods.selling_money = 100
  await tapVisible(page, '选择商品')
  await expect(page).toHaveURL(/GoodsSelector/)
  await top(page).locator('input').fill(goods.name)
  await top(page).locator('uni-scroll-view').getByText(goods.name, { exact: true }).click()
  await top(page).getByText(/^确定\(\d\)$/).click()
}

async function selectGoodsAndCheckPrice(page: Page, backend: Backend) {
  await selectGoods(page, backend)
  await expectValues(page, { 金额: '100元', 折后金额: '100元' })
}

async function createContract(page: Page, option: string) {
  await open(page, '/packageCRM/contract/List')
  await expect(top(page).getByText(/^共/)).toBeVisible()
  await top(page).getByLabel('新增').click()
  await tapVisible(page, option)
}

test('creates and approves a quotation, and then a contract with the same goods and prices', async ({ signedIn: page, backend }) => {
  test.slow()
  await open(page, '/packageCRM/contractQuotation/Edit')
  await selectCustomer(page, backend)
  await selectGoodsAndCheckPrice(page, backend)
  await top(page).getByLabel('修改').click()
  await type(page, '数量', '3')
  await type(page, '折扣', '8.5')
  await tapVisible(page, '确定')
  await expectValues(page, { 金额: '300元', 优惠金额: '45元', 折后金额: '255元' })
  await tapVisible(page, '提交审核')
  await expect(page).toHaveURL(/contractQuotation\/Detail/)
  await expectValues(page, { 报价金额: '255 元', 商品总数: '3' })
  await tapVisible(page, '审核')
  await tapVisible(page, '通过')
  await expectValues(page, { 审核状态: '审核通过' })

  const { code, id } = backend.store.contract_quotation_bill.at(-1)!
  await createContract(page, '报价单创建')
  await top(page).getByText(code).click()
  await expectValues(page, { 金额: '300元', 优惠金额: '45元', 折后金额: '255元' })
  await expect(fieldByTitle(page, '合同金额')).toHaveText(/255$/)
  await type(page, '预付款', '50')
  await tapVisible(page, '提交审核')
  await expect(page).toHaveURL(/contract\/Detail/)
  await expectValues(page, { 报价单号: code, 审核状态: '待审', 合同金额: '255 元', 预付款: '50 元' })
  expect(backend.calls.find(({ path }) => path === '/customer_contract/add')!.params)
    .toMatchObject({ money: '255', status: WAIT.v, contract_quotation_bill_id: id })

  await tapVisible(page, '加工单')
  await tapVisible(page, '创建加工单')
  await tapVisible(page, '确认')
  await expect(page).toHaveURL(/contract\/Detail/)
  await tapVisible(page, '合同详情')
  await tapVisible(page, '审核')
  await expectValues(page, { 合同金额: '255 元' })
  await tapVisible(page, '通过')
  await expectValues(page, { 审核状态: '通过' })
  await expect(top(page).getByText('修改', { exact: true })).toHaveCount(0)
  await page.goBack()
  await expect(top(page).getByText(/^BJ/).first()).toBeVisible()
  await expect(top(page).getByText(code)).toHaveCount(0)
})

test('saves a contract for the customer that the user has just added, even if its details load slowly', async ({ signedIn: page, backend }) => {
  await open(page, '/packageCRM/contract/Edit?type=1')
  await selectCustomer(page, backend)
  await fieldByTitle(page, '客户').getByText('新建').click()
  await type(page, '客户名称', '华东数控')
  await type(page, '姓名', '许安')
  await selectOption(fieldByTitle(page, '所属行业'))
  backend.next('/customer/detail', { delay: 2000 })
  await tapVisible(page, '保存')
  await tapVisible(page, '存为草稿')
  await expect(page).toHaveURL(/contract\/Detail/)
  const customer = backend.store.customer.at(-1)!
  expect(customer.name).toBe('华东数控')
  expect(backend.store.customer_contract.at(-1)).toMatchObject({ customer_id: customer.id, linkman_id: backend.store.linkman.at(-1)!.id })
})

test('returns a contract for changes, and keeps the entered values if saving fails', async ({ signedIn: page, backend }) => {
  const contract = backend.store.customer_contract.find(({ status }) => status === WAIT.v)!
  const [line] = contract.item_list
  Object.assign(line, { unit_price: 100, num: 3, money: 300, discount: 10, discount_money: 0, after_discount_money: 300 })
  contract.item_list = [line]
  await open(page, `/packageCRM/contract/Detail?id=${contract.id}`)
  await tapVisible(page, '审核')
  await tapVisible(page, '退回')
  await expect(page.getByText('退回-请填写备注')).toBeVisible()
  await top(page).locator('textarea').fill('再让一点')
  await tapVisible(page, '退回')
  await expectValues(page, { 审核状态: '退回' })

  await tapVisible(page, '修改')
  await type(page, '预付款', '50')
  await expect(top(page).getByText('存为草稿')).toHaveCount(0)
  await top(page).getByLabel('修改').click()
  await type(page, '数量', '5')
  await type(page, '优惠金额', '100')
  backend.next('/customer_contract/calculate_item_money', { status: 500 })
  await tapVisible(page, '确定')
  await expect(page.getByText(/500/)).toBeVisible()
  await expect(fieldByTitle(page, '优惠金额').locator('input')).toHaveValue('100')
  await tapVisible(page, '确定')
  await expectValues(page, {
    销售数量: `5${backend.store.unit.find(({ id }) => id === backend.store.goods.find(({ id }) => id === line.goods_id)!.unit_id)!.name}`,
    金额: '500元',
    折扣: '8折',
    优惠金额: '100元',
    折后金额: '400元',
  })

  backend.next('/customer_contract/edit', { envelope: { success: false, msg: '交货日期已过' } })
  await tapVisible(page, '提交审核')
  await expect(page.getByText('交货日期已过')).toBeVisible()
  await expect(fieldByTitle(page, '预付款').locator('input')).toHaveValue('50')
  await tapVisible(page, '提交审核')
  await expect(page).toHaveURL(/contract\/Detail/)
  await expectValues(page, { 审核状态: '待审', 合同金额: '400 元', 预付款: '50 元' })
})

test('only submits a contract with the total that the user has seen', async ({ signedIn: page, backend }) => {
  const contract = backend.store.customer_contract.find(({ status }) => status === DRAFT.v)!
  const [line] = contract.item_list
  contract.item_list = [{ ...line, unit_price: 100, num: 3, money: 300, discount: 10, discount_money: 0, after_discount_money: 300 }]
  Object.assign(contract, { money: 300, advance: 0 })
  const getEditRequests = () => backend.calls.filter(({ path }) => path === '/customer_contract/edit')
  await open(page, `/packageCRM/contract/Edit?id=${contract.id}`)

  await top(page).getByLabel('修改').click()
  await type(page, '单价', '')
  await tapVisible(page, '确定')
  await expect(page.getByText('金额无法计算，请核对后提交！')).toBeVisible()
  await expectValues(page, { 金额: '无效计算属性' })
  await tapVisible(page, '提交审核')
  await expect(page.getByText(/请输入.+的价格/)).toBeVisible()
  await top(page).getByLabel('修改').click()
  const price = fieldByTitle(page, '单价').locator('input')
  await expect(price).toHaveValue('')
  await price.fill('90.05')
  // After the backspace, the price is 90, but the input still has to show "90.0".
  await price.press('Backspace', { delay: 300 })
  await price.press('0')
  await tapVisible(page, '确定')
  await expect(fieldByTitle(page, '合同金额')).toHaveText(/270$/)

  backend.next('/customer_contract/batch_calculate_item_money', { status: 500 })
  await selectGoods(page, backend)
  await expect(fieldByTitle(page, '销售总数')).toHaveText(/4$/)
  await tapVisible(page, '提交审核')
  await expect(page.getByText('商品金额已更新，请核对后再次提交')).toBeVisible()
  await expect(fieldByTitle(page, '合同金额')).toHaveText(/370$/)
  expect(getEditRequests()).toEqual([])
  await tapVisible(page, '提交审核')
  await expect.poll(getEditRequests).toMatchObject([{ params: { money: '370', sale_total: 4 } }])
  expect(backend.calls.filter(({ path }) => path === '/field/formula').at(-1)!.params.data).toMatchObject({ sale_total: 4 })
})

test('only submits a quotation with an amount that includes all goods', async ({ signedIn: page, backend }) => {
  backend.next(
    '/contract_quotation_bill/batch_calculate_item_money',
    { envelope: { success: true, data: [{ money: { success: false } }] } },
  )
  await open(page, '/packageCRM/contractQuotation/Edit')
  await selectCustomer(page, backend)
  await selectGoods(page, backend)
  await tapVisible(page, '提交审核')
  await expect(page.getByText('存在金额无法计算的商品，请核对后提交！')).toBeVisible()

  settingsOf(backend.store, 1).enterprise_config.is_automatic_calculate_customer_contract_money = false
  await page.goBack()
  await open(page, '/packageCRM/contractQuotation/Edit')
  await selectCustomer(page, backend)
  await tapVisible(page, '提交审核')
  await expect(page.getByText('请填写报价金额')).toBeVisible()
  expect(getParams(backend, '/contract_quotation_bill/add')).toEqual([])
})

test('asks for confirmation if the contract amount differs from the total of its goods', async ({ signedIn: page, backend }) => {
  settingsOf(backend.store, 1).enterprise_config.is_automatic_calculate_customer_contract_money = false
  await createContract(page, '直接创建')
  await selectCustomer(page, backend)
  await selectGoodsAndCheckPrice(page, backend)
  await type(page, '合同金额', '1000')
  await type(page, '预付款', '2000')
  await tapVisible(page, '提交审核')
  await expect(page.getByText('预付款金额不能大于合同金额')).toBeVisible()

  const advance = fieldByTitle(page, '预付款').locator('input')
  // While the user replaces the first digit, the input has to keep the zeros after it.
  for (const key of ['Home', 'Delete', '1'])
    await advance.press(key, { delay: 200 })
  await expect(advance).toHaveValue('1000')
  backend.next('/field/formula', {
    envelope: { success: true, data: [{ id: 23, name: 'e___23', formula: 'CASE(1000 > 500, 1000*0.05; 1 > 0, 0)' }] },
  })
  await top(page).getByLabel('计算').click()
  await expect(top(page).getByText('50', { exact: true })).toBeVisible()
  await tapVisible(page, '提交审核')
  await expect(page.getByText('您填写的合同金额与折后金额不符，确定仍然要提交合同吗？')).toBeVisible()
  await tapVisible(page, '暂不提交')
  await expect(fieldByTitle(page, '合同金额').locator('input')).toHaveValue('1000')
  expect(backend.calls.some(({ path }) => path === '/customer_contract/add')).toBe(false)

  await tapVisible(page, '存为草稿')
  await expect(page).toHaveURL(/contract\/Detail/)
  await expectValues(page, { 审核状态: '草稿', 合同金额: '1000 元', 预付款: '1000 元' })
  await page.goBack()
  await tapVisible(page, '审核状态')
  await tapVisible(page, `草稿(${backend.store.customer_contract.filter(({ status }) => status === DRAFT.v).length})`)
  await expect(top(page).getByText(backend.store.customer_contract.at(-1)!.code)).toBeVisible()
})

test('filters contracts by saved views and conditions, and shows all goods of a contract', async ({ signedIn: page, backend }) => {
  const { customer_contract, goods } = backend.store
  const contracts = customer_contract.filter(({ enterprise_id }) => enterprise_id === 1)
  const lastContract = contracts.at(-1)!
  lastContract.item_list = goods.slice(0, 12).map((item, index) => ({ ...lastContract.item_list[0], id: 900 + index, goods_id: item.id }))
  const getLastParams = () => getParams(backend, '/customer_contract/list_by_filter_view').at(-1)!

  await open(page, '/packageCRM/contract/List')
  await tapVisible(page, '审核状态')
  await tapVisible(page, `退回(${contracts.filter(({ status }) => status === REJECT.v).length})`)
  await expect.poll(getLastParams).toMatchObject({ filter_view_id: 1, status: REJECT.v })
  // Some conditions are in the filter sheet and also in the quick filters above the list. The last selection applies.
  await top(page).getByLabel('筛选').click()
  await sheet(page).getByText('通过', { exact: true }).click()
  await tapVisible(page, '确定')
  await expect.poll(getLastParams).toMatchObject({ status: PASS.v })
  await top(page).getByText('审核状态', { exact: true }).click()
  await sheet(page).getByText(/^待审/).click()
  await expect.poll(getLastParams).toMatchObject({ status: WAIT.v })
  await top(page).getByLabel('筛选').click()
  await sheet(page).getByText('含税', { exact: true }).click()
  await tapVisible(page, '确定')
  await expect.poll(getLastParams).toMatchObject({ status: WAIT.v, has_tax: 1 })
  await top(page).getByLabel('筛选').click()
  await sheet(page).getByText('全部', { exact: true }).first().click()
  await tapVisible(page, '确定')
  await expect.poll(getLastParams).not.toHaveProperty('status')
  await top(page).getByText('审核状态', { exact: true }).click()
  await sheet(page).getByText('全部', { exact: true }).click()
  await top(page).getByLabel('筛选').click()
  await sheet(page).getByText('通过', { exact: true }).click()
  await tapVisible(page, '确定')
  await expect.poll(getLastParams).toMatchObject({ status: PASS.v })
  await top(page).getByText('审核状态', { exact: true }).click()
  await sheet(page).getByText('全部', { exact: true }).click()
  await expect.poll(getLastParams).not.toHaveProperty('status')

  backend.hold('/customer_contract/contract_count_statistics')
  await tapVisible(page, '执行中')
  await expect(top(page).getByText('付款方式')).toBeVisible()
  // The filter doesn't show the counts of the previous view until those of the new view have loaded.
  await tapVisible(page, '是否投产')
  await expect(sheet(page).getByText('已投产', { exact: true })).toBeVisible()
  await sheet(page).getByText('全部', { exact: true }).click()
  await expect.poll(getLastParams).toMatchObject({ filter_view_id: 2 })
  expect(getLastParams()).not.toHaveProperty('status')
  await top(page).getByLabel('筛选').click()
  await sheet(page).getByText('付款方式', { exact: true }).locator('xpath=following::*[text()="请选择"][1]').click()
  await chooseOnWheel(page, '货到付款')
  await tapVisible(page, '确定')
  await expect.poll(getLastParams).toMatchObject({ e___7: 2 })
  await top(page).getByText('付款方式', { exact: true }).first().click()
  await sheet(page).getByText('月结 60 天').click()
  await expect.poll(getLastParams).toMatchObject({ e___7: 3 })
  await top(page).getByLabel('筛选').click()
  await expect(sheet(page).getByText('运输方式')).toBeVisible()
  await expect(sheet(page).getByText('货到付款')).toHaveCount(0)
  await tapVisible(page, '确定')

  // The settings of this view arrive after the user has left it, so they are ignored.
  backend.next('/filter_view/detail', { delay: 1500 })
  await tapVisible(page, '含税合同')
  await tapVisible(page, '全部合同')
  await page.waitForTimeout(2000)
  await expect(top(page).getByText('审核状态')).toBeVisible()
  await top(page).getByText(lastContract.code).click()
  await expect(top(page).getByText('编号/规格')).toHaveCount(12)

  await top(page).getByLabel('更多').click()
  await tapVisible(page, '删除')
  await expect(page.getByText('真的要删除该合同吗?')).toBeVisible()
  await tapVisible(page, '确定')
  await expect(top(page).getByText(/^共/)).toHaveText(new RegExp(`共\\s*${contracts.length - 1}\\s`))
  await expect(top(page).getByText(lastContract.code)).toHaveCount(0)
})
