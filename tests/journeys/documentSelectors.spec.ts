import type { Page } from '@playwright/test'
import type { Backend } from '../../backend'
import { crm } from '../../src/enums/crm'
import { expect, getParams, open, test, top } from '../fixtures'
import { answer, choose, row, search } from '../selecting'

const getLastParams = (backend: Backend, path: string) => getParams(backend, path).at(-1)
const tap = (page: Page, text: string) => top(page).getByText(text, { exact: true }).click()

test('lists the lines of a contract for a production order, and remembers the selected source of goods', async ({ signedIn: page, backend }) => {
  const contract = backend.store.customer_contract.find(({ status, id }) => status === crm.CONTRACT_STATUS.PASS.v && id > 10)!
  const [line] = contract.item_list
  contract.item_list = Array.from(
    { length: 25 },
    (_, index) => ({ ...line, id: 5000 + index, goods_id: [1, 13, 14][index % 3], num: 10, stock_out_num: index === 1 ? 3 : 10 }),
  )

  await open(page, `/packageCRM/contract/Detail?id=${contract.id}`)
  await tap(page, '加工单')
  await tap(page, '创建加工单')
  await top(page).getByText('全部').click()
  await top(page).getByText('外协加工').first().click()
  await expect.poll(() => getLastParams(backend, '/customer_contract/contract_goods_selector'))
    .toMatchObject({ customer_contract_id: String(contract.id), goods_source: 2, pageNo: 1 })
  await expect(top(page).getByText('高速主轴')).toHaveCount(8)
  await expect(top(page).getByText('30%')).toBeVisible()

  await top(page).getByText('高速主轴').first().click()
  await expect(page.getByText('此功能不在本应用中')).toBeVisible()

  await page.goBack()
  await expect(top(page).getByText('高速主轴')).toHaveCount(8)
  await page.goBack()
  await tap(page, '创建加工单')
  await expect(top(page).getByText('外协加工').first()).toBeVisible()
  await expect.poll(() => getLastParams(backend, '/customer_contract/contract_goods_selector')?.goods_source).toBe(2)
  await expect(top(page).getByText('立式加工中心')).toHaveCount(0)
})

test('links production orders after confirmation, and notifies the previous page', async ({ signedIn: page, backend }) => {
  const getOrder = (id: number) => backend.store.produce_bill.find(row => row.id === id)!
  const dialog = (text: string) => page.locator('.my-dialog, uni-page:visible').getByText(text)

  await choose(page, '关联子级加工单', { isMulti: true, pageType: 'children', modelId: 3, value: [], valueStr: [] })
  await tap(page, '确定')
  await tap(page, 'JG00008')
  await search(page).fill('JG00012')
  await expect(row(page, 'JG00008')).toHaveCount(0)
  await tap(page, 'JG00012')
  await tap(page, '确定(2)')
  await expect(dialog('确定要关联加工单[JG00008],[JG00012]为子级加工单吗？').last()).toBeVisible()
  backend.next('/produce_bill/link_children', { envelope: { success: false, msg: '加工单已关联' } })
  await page.getByText('确定', { exact: true }).last().click()
  await expect(page.getByText('加工单已关联')).toBeVisible()
  await page.getByText('确定', { exact: true }).last().click()
  await expect(top(page).getByText('isRefresh: true')).toBeVisible()
  expect(await answer(page)).toEqual({ value: [8, 12] })
  expect([getOrder(8).parent_id, getOrder(12).parent_id, getOrder(3).level]).toEqual([3, 3, 1])

  await tap(page, '打开')
  await tap(page, '取消')
  await expect(top(page).getByText('isRefresh: false')).toBeVisible()

  // Without `isMulti`, the tapped order becomes the parent, even in a list of possible children.
  await choose(page, '关联父级加工单', { pageType: 'children', modelId: 9 })
  await tap(page, 'JG00014')
  await expect(dialog('确定要关联加工单[JG00014]为父级加工单吗？').last()).toBeVisible()
  await page.getByText('确定', { exact: true }).last().click()
  await expect(top(page).locator('.selector-answer')).toContainText('"code": "JG00014"')
  expect(getOrder(9).parent_id).toBe(14)
})

test('multiplies a bill of materials by the number of sets, and leaves out goods without a supplier', async ({ signedIn: page, backend }) => {
  await choose(page, '采购计划 BOM', { wareType: 'purchase_plan' })
  await tap(page, '自动装配线')
  await expect(top(page).getByText('选择取用套数')).toBeVisible()
  await page.getByLabel('增加').click()
  await page.getByLabel('增加').click()
  await page.getByText('确定', { exact: true }).last().click()
  await expect(page.getByText('如选择的商品BOM包含不存在供应商的商品，提交时将自动过滤。')).toBeVisible()
  await page.getByText('确定', { exact: true }).last().click()
  await expect(top(page).locator('.selector-answer')).toContainText('"valueStr": "自动装配线"')

  const { value, item } = await answer(page)
  const suppliedLines = backend.store.goods_bom.find(({ id }) => id === value)!.item_list.filter(({ goods_id }) =>
    backend.store.goods_supplier.some(link => link.goods_id === goods_id))
  expect(item.map(({ id, num, setNum }: any) => [id, num, setNum]))
    .toEqual(suppliedLines.map(({ goods_id, num }) => [goods_id, num * 3, 3]))
})

test('returns a template with its category separated by "/"', async ({ signedIn: page }) => {
  await choose(page, '配比模板', { isMulti: true, value: [], valueStr: [] })
  await top(page).getByText('服务包/年度保养').first().click()
  await tap(page, '确定(1)')
  expect((await answer(page)).itemList).toMatchObject([{ small_category: { name_path: '服务包/年度保养' } }])
})

test('keeps the selection during a search, and distinguishes two lines with the same goods', async ({ signedIn: page, backend }) => {
  const [first, second] = backend.store.purchase_bill_item.slice(-2)
  second.goods_id = first.goods_id
  const name = backend.store.goods.find(({ id }) => id === first.goods_id)!.name
  await choose(page, '采购入库', { isMulti: true, value: [`${second.id}-${second.goods_id}`], valueStr: ['我的'] })
  await row(page, name).last().click()
  await search(page).fill('CG00001')
  await expect(top(page).getByText('采购单号:CG00001').first()).toBeVisible()
  await expect(row(page, name)).toHaveCount(0)
  await tap(page, '确定(2)')
  expect(await answer(page)).toMatchObject({
    value: [`${second.id}-${second.goods_id}`, `${first.id}-${first.goods_id}`],
    valueStr: ['我的', name],
    itemList: [{ id: second.id }, { id: first.id }],
  })
})

test('selects all production steps, including later pages, until the user deselects one', async ({ signedIn: page, backend }) => {
  const list = '/produce_bill_craft/batch_report_work_craft_list'
  await choose(page, '批量报工工序', { isMulti: true, value: [], valueStr: [], reportUserId: 0 })
  await top(page).getByText(/\|下料$/).first().click()
  await tap(page, '全选')
  await tap(page, '确定(20)')
  expect((await answer(page)).itemList).toHaveLength(20)
  expect(getLastParams(backend, list)).not.toHaveProperty('report_user_id')

  await choose(page, '批量报工工序', { isMulti: true, value: [7], valueStr: ['旧'], resultItems: [{ id: 7, mine: true }] })
  await tap(page, '全选')
  await expect(top(page).getByText('确定(21)')).toBeVisible()
  await top(page).getByText(/\|/).last().scrollIntoViewIfNeeded()
  // Each order has five steps. The count also includes the initial selection.
  const stepCount = backend.store.produce_bill.filter(({ status }) => status === crm.PRODUCT_DETAIL_STATUS.IN_PRODUCE.v).length * 5
  await expect(top(page).getByText(`确定(${stepCount + 1})`)).toBeVisible()
  await top(page).getByText(/\|/).last().click()
  await expect(top(page).getByText(`确定(${stepCount})`)).toBeVisible()
  await tap(page, '全选')
  await tap(page, '全选')
  await expect(top(page).getByText('确定', { exact: true })).toBeVisible()
})

test('only lists unfinished outsourced work until the user changes the filter', async ({ signedIn: page, backend }) => {
  const getListParams = () => getLastParams(backend, '/outsource_produce_bill_craft/list')
  await choose(page, '外协工序验收', { pageType: 'work_order', modelId: 9 })
  await expect.poll(getListParams)
    .toMatchObject({ pageNo: 1, pageSize: 10, exclude_id: 9, need_outsource: 1, can_outsource_acceptance: 1, is_finish: 2 })
  await top(page).getByLabel('筛选').click()
  await tap(page, '全部')
  await page.getByText('确定', { exact: true }).last().click()
  await expect.poll(getListParams).not.toHaveProperty('is_finish')
  await top(page).getByText('加工单:JG00015').first().click()
  await expect(top(page).locator('.selector-answer')).toContainText('"valueStr": "JG00015"')
})

test('offers a retry if the units fail to load, and returns the unit conversion', async ({ signedIn: page, backend }) => {
  backend.next('/dropdown/get_designate_dropdown', { status: 500, body: '' })
  await choose(page, '报工单位', {})
  await tap(page, '重试')
  const productQuantity = top(page).locator('input').first()
  const stepQuantity = top(page).locator('input').nth(1)
  await expect(productQuantity).toHaveValue('1')
  await stepQuantity.fill('')
  await stepQuantity.pressSequentially('.5')
  await tap(page, '保存')
  await expect(top(page).locator('.selector-answer')).toContainText('unitName')
  expect(await answer(page)).toEqual({ value: { from_unit_num: 1, to_unit_num: 0.5, unitName: '米' } })
})
