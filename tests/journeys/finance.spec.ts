import type { Page } from '@playwright/test'
import type { Backend } from '../../backend'
import { grant } from '../../backend/records/rights'
import { crm } from '../../src/enums/crm'
import { button, expect, field, open, returnToApp, selectOption, sheet, tap, test, top } from '../fixtures'

const { AUDIT_STATUS, CUSTOM_INVOICE_STATUS, SALES_SETTLE_STATUS } = crm
const { THREE: ENTRY_PENDING } = crm.CONTRACT_FINANCIER_STATUS

const valueRow = (page: Page, label: string) => top(page).locator('.card > uni-view', { hasText: label })

async function openByButton(page: Page, text: string, route: RegExp) {
  await tap(page, text)
  await expect(page).toHaveURL(route)
}

async function goBackTo(page: Page, route: string) {
  while (!page.url().includes(route))
    await page.goBack()
}

function findTaxedContract({ store }: Backend) {
  return store.customer_contract.find(({ status, has_tax }) => status === crm.CONTRACT_STATUS.PASS.v && has_tax === 1)!
}

test('records income for a contract, returns it for changes, and approves it', async ({ signedIn: page, backend }) => {
  const contract = findTaxedContract(backend)
  const entryCount = backend.store.customer_financier.length
  await open(page, `/packageCRM/contract/Detail?id=${contract.id}`)
  await top(page).getByText('收支记录').click()
  await openByButton(page, '收入', /financier\/Income/)
  await expect(top(page).getByText(contract.code)).toBeVisible()

  const moneyInput = field(page, '金额').locator('input')
  await tap(page, '保存')
  await expect(page.getByText('请填写金额')).toBeVisible()
  await moneyInput.fill('0')
  await tap(page, '保存')
  await expect(page.getByText('金额必须大于0')).toBeVisible()
  await moneyInput.fill('100.123456789')
  await expect(moneyInput).toHaveValue('100.12345678')
  await top(page).locator('textarea').fill('首付款')
  // The first request fails, and the second response is slow. The entered values are kept, and the income is recorded
  // only once.
  backend.next('/customer_financier/income', { status: 500 })
  await tap(page, '保存')
  await expect(page.getByText('请求异常')).toBeVisible()
  backend.next('/customer_financier/income', { delay: 500 })
  await button(page, '保存').dblclick()
  await expect(page.getByText('保存成功')).toBeVisible()
  expect(backend.store.customer_financier).toHaveLength(entryCount + 1)
  const entry = backend.store.customer_financier.at(-1)!
  expect(entry).toMatchObject({ contract_id: contract.id, direction: 1, money: 100.12345678, remark: '首付款', status: ENTRY_PENDING.v })

  await expect(page).toHaveURL(/contract\/Detail/)
  await top(page).getByText('100.12345678 元').click()
  await openByButton(page, '审核', /financier\/Audit/)
  await tap(page, '退回')
  await expect(page).toHaveURL(/financier\/Detail/)
  await expect(valueRow(page, '审核状态')).toContainText('退回')
  await expect(top(page).getByText('审核', { exact: true })).toHaveCount(0)
  await openByButton(page, '修改', /financier\/Edit/)
  await expect(moneyInput).toHaveValue('100.12345678')
  await moneyInput.fill('100')
  await tap(page, '提交审核')
  await expect(valueRow(page, '审核状态')).toContainText('待审')
  await expect(valueRow(page, '金额')).toContainText('100 元')
  await openByButton(page, '审核', /financier\/Audit/)
  await expect(button(page, '通过')).toBeVisible()
  // The connection is slow, and the user switches to another app and back.
  backend.next('/customer_financier/detail', { delay: 1000 })
  await tap(page, '通过')
  await returnToApp(page)
  await expect(valueRow(page, '审核状态')).toContainText('审核通过')
  for (const action of ['审核', '删除', '修改'])
    await expect(top(page).getByText(action, { exact: true })).toHaveCount(0)
  await top(page).getByText('日志').click()
  await expect(top(page).getByText('审核 退回')).toBeVisible()
  await expect(top(page).getByText('无', { exact: true }).locator('visible=true')).toHaveCount(0)
})

test('updates the expenses of a contract after the approval of an expense', async ({ signedIn: page, backend }) => {
  const entry = backend.store.customer_financier.find(({ status, direction }) => status === ENTRY_PENDING.v && direction === 2)!
  backend.store.customer_financier = [entry]
  await open(page, `/packageCRM/contract/CollectBranch?id=${entry.contract_id}&direction=2&title=${encodeURIComponent('支出')}`)
  await expect(top(page).getByText('待审')).toBeVisible()
  await top(page).getByText(`${entry.money.toFixed(2)} 元`).click()
  await openByButton(page, '审核', /financier\/Audit/)
  await tap(page, '通过')
  await expect(valueRow(page, '审核状态')).toContainText('审核通过')
  await goBackTo(page, 'CollectBranch')
  await expect(top(page).getByText('审核通过')).toBeVisible()

  // Some users may record income, but not open the contract. The page then shows the reason instead of a debt of 0.
  backend.next('/customer_contract/detail', { envelope: { success: false, msg: '没有权限' } })
  await open(page, `/packageCRM/financier/Income?id=${entry.contract_id}`)
  await expect(valueRow(page, '合同欠款')).toContainText('没有权限')
})

test('requests an invoice for a contract, returns the request, submits it again, and issues the invoice', async ({ signedIn: page, backend }) => {
  const contract = findTaxedContract(backend)
  backend.store.customer_invoice = []
  await open(page, '/packageCRM/invoice/List')
  await expect(top(page).getByText('开票完毕(0)')).toBeVisible()
  await open(page, `/packageCRM/contract/Detail?id=${contract.id}`)
  await top(page).getByText('发票', { exact: true }).click()
  await openByButton(page, '开票申请', /invoice\/Add/)
  await expect(field(page, '开票合同')).toContainText(`[${contract.code}]`)
  await field(page, '开票金额').locator('input').fill('.5')
  await expect(field(page, '开票金额').locator('input')).toHaveValue('0.5')
  await tap(page, '保存')
  await expect(page.getByText('请选择发票类型')).toBeVisible()
  await selectOption(field(page, '发票类型'), '增值税专用发票')
  await tap(page, '保存')
  await expect(page).toHaveURL(/invoice\/Detail/)
  await expect(valueRow(page, '开票状态')).toContainText('待开票')
  const invoice = backend.store.customer_invoice.at(-1)!
  expect(invoice).toMatchObject({ customer_contract_id: contract.id, money: 0.5, status: CUSTOM_INVOICE_STATUS.WAIT.v })

  await openByButton(page, '开票', /invoice\/Audit/)
  await tap(page, '退回申请')
  await expect(page.getByText('退回-请填写开票备注')).toBeVisible()
  const remark = field(page, '开票备注').locator('textarea')
  await expect(remark).toBeInViewport()
  await remark.fill('缺少税号')
  // The remark is kept while the user looks at the log, and if the backend returns an error.
  await top(page).getByText('日志').click()
  await top(page).getByText('开票', { exact: true }).first().click()
  backend.next('/customer_invoice/finish_or_reject', { envelope: { success: false, msg: '系统繁忙' } })
  await tap(page, '退回申请')
  await expect(page.getByText('系统繁忙')).toBeVisible()
  await tap(page, '退回申请')
  await expect(page).toHaveURL(/invoice\/Detail/)
  await expect(valueRow(page, '开票状态')).toContainText('退回')
  await expect(valueRow(page, '开票备注')).toContainText('缺少税号')

  // The user can't enter such a large amount, but the stored request may contain it.
  invoice.money = 100000000
  await openByButton(page, '重新申请', /invoice\/Audit/)
  await expect(valueRow(page, '退回备注')).toContainText('缺少税号')
  await expect(field(page, '发票类型')).toContainText('增值税专用发票')
  await tap(page, '提交申请')
  await expect(page.getByText('开票金额最大不超过99999999')).toBeVisible()
  await field(page, '开票金额').locator('input').fill('')
  await tap(page, '提交申请')
  await expect(page.getByText('请填写开票金额')).toBeVisible()
  await field(page, '开票金额').locator('input').fill('1200')
  await tap(page, '提交申请')
  await expect(valueRow(page, '开票状态')).toContainText('待开票')
  await openByButton(page, '开票', /invoice\/Audit/)
  await field(page, '发票号码').locator('input').fill('0443')
  await tap(page, '开票完毕')
  await expect(valueRow(page, '开票状态')).toContainText('开票完毕')
  expect(invoice).toMatchObject({ status: CUSTOM_INVOICE_STATUS.FINISH.v, money: 1200, invoice_attachments: [] })

  await goBackTo(page, 'invoice/List')
  await expect(top(page).getByText('开票完毕(1)')).toBeVisible()
  await expect(top(page).getByText('全部(1)')).toBeVisible()
  await expect(top(page).getByText(contract.code)).toBeVisible()
})

test('records a sales expense for a customer, approves and settles it, and reverts the settlement', async ({ signedIn: page, backend }) => {
  backend.store.sales_expense = []
  await open(page, '/packageCRM/salesExpense/List')
  await expect(top(page).getByText('已结算(0)')).toBeVisible()
  await open(page, '/packageCRM/customer/Detail?id=25&tabName=sales_expense')
  await openByButton(page, '新增销售费用', /salesExpense\/Add/)
  await field(page, '支出类别').getByText('请选择').click()
  await sheet(page).getByText('业务招待费').click()
  await sheet(page).getByText('确认').click()
  await tap(page, '提交')
  await expect(page.getByText('金额不能为0')).toBeVisible()
  await field(page, '金额').locator('input').fill('012.345')
  await tap(page, '提交')
  await expect(page).toHaveURL(/salesExpense\/Detail/)
  await expect(valueRow(page, '金额')).toContainText('12.34 元')
  const expense = backend.store.sales_expense.at(-1)!
  expect(expense).toMatchObject({
    customer_id: 25,
    customer_contract_id: null,
    type_id: 2,
    audit_status: AUDIT_STATUS.WAIT.v,
    settle_status: SALES_SETTLE_STATUS.NOT_SETTLE.v,
  })

  await openByButton(page, '审核', /salesExpense\/Audit/)
  await tap(page, '退回')
  await expect(page.getByText('请填写审核备注')).toBeVisible()
  await expect(top(page).locator('textarea')).toBeInViewport()
  await tap(page, '通过')
  await openByButton(page, '结算', /salesExpense\/Audit/)
  await top(page).getByText('已结算').click()
  await top(page).locator('textarea').fill('已转账')
  await tap(page, '提交')
  await expect(valueRow(page, '结算人')).toBeVisible()
  expect(expense).toMatchObject({
    audit_status: AUDIT_STATUS.PASS.v,
    settle_status: SALES_SETTLE_STATUS.ALREADY_SETTLE.v,
    settle_remark: '已转账',
  })

  await goBackTo(page, 'salesExpense/List')
  await expect(top(page).getByText('已结算(1)')).toBeVisible()
  await expect(top(page).getByText('全部(1)')).toBeVisible()
  await openByButton(page, '结算', /salesExpense\/Audit/)
  await expect(top(page).locator('textarea')).toHaveValue('已转账')
  await top(page).getByText('未结算').click()
  await tap(page, '提交')
  await expect(top(page).getByText('待结算(1)')).toBeVisible()
  expect(expense.settle_status).toBe(SALES_SETTLE_STATUS.NOT_SETTLE.v)

  // An expense needs a type, so the page offers a retry if the types fail to load.
  backend.next('/dropdown/get_designate_dropdown', { status: 500 })
  await open(page, '/packageCRM/salesExpense/Add')
  await top(page).getByText('重试').click()
  await expect(field(page, '支出类别')).toBeVisible()
})

test('offers a retry if a record fails to load, and records an expense even if the contract fails to load', async ({ signedIn: page, backend }) => {
  for (const [kind, ...routes] of [
    ['customer_financier', 'financier/Detail?id=82', 'financier/Edit?id=82', 'financier/Audit?id=82'],
    ['customer_invoice', 'invoice/Detail?id=36', 'invoice/Audit?id=36&page_type=1'],
    ['sales_expense', 'salesExpense/Detail?id=36', 'salesExpense/Add?id=36&type=edit', 'salesExpense/Audit?id=36&page_type=audit'],
  ]) {
    for (const route of routes) {
      backend.next(`/${kind}/detail`, { status: 500 })
      await open(page, `/packageCRM/${route}`)
      await top(page).getByText('重试').click()
      await expect(top(page).getByText(/^HT\d+$/), route).toBeVisible()
    }
  }

  backend.next('/customer_contract/detail', { status: 500 })
  await open(page, '/packageCRM/financier/Expend?id=9')
  await field(page, '金额').locator('input').fill('80')
  await tap(page, '保存')
  await expect(page.getByText('保存成功')).toBeVisible()
  expect(backend.store.customer_financier.at(-1)).toMatchObject({ contract_id: 9, direction: 2, money: 80 })

  const contract = findTaxedContract(backend)
  // The data in a link may be wrong, so the page loads the contract. If this fails, the user has to select one.
  const link = encodeURIComponent(JSON.stringify({ id: contract.id, code: 'HT0' }))
  backend.next('/customer_contract/detail', { cut: true })
  await open(page, `/packageCRM/invoice/Add?data=${link}`)
  await field(page, '开票合同').getByText('请选择').click()
  await expect(page).toHaveURL(/ContractBillSelector/)
  // Without another URL, the page wouldn't open again.
  await open(page, `/packageCRM/invoice/Add?data=${link}&again=1`)
  await expect(field(page, '开票合同')).toContainText(`[${contract.code}]`)
})

test('hides wages on the cards from users who have no permission to see them', async ({ signedIn: page, backend: { store } }) => {
  const [user] = store.user
  const lists = [['invoice', 'customer_invoice', 'customer_invoice_handler'], ['salesExpense', 'sales_expense', 'sales_expense']]
  for (const [, name, module] of lists) {
    const wages = store.field.find(row => row.module === module)!
    wages.label = '工资'
    const json_data = JSON.stringify([{ dataIndex: wages.name, isExtField: true, selected: true }])
    store.layout.push({ kind: 'mobile_card_config', enterprise_id: user.enterprise_id, user_id: user.id, name, json_data })
  }
  for (const [folder] of lists) {
    await open(page, `/packageCRM/${folder}/List`)
    await expect(top(page).getByText('工资').first()).toBeVisible()
  }

  user.data_fun = grant(3, 'customerInvoice', 'salesExpense')
  const permissionsLoaded = page.waitForResponse('**/user/fun_tree')
  await page.goBack()
  await page.goBack()
  await permissionsLoaded
  for (const [folder] of lists) {
    await open(page, `/packageCRM/${folder}/List`)
    await expect(button(page, '合同编号')).toBeVisible()
    await expect(top(page).getByText('工资')).toHaveCount(0)
  }
})
