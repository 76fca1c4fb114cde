/*
 * Follows quotations, contracts, income entries, invoice requests and expenses through their
 * approval, then checks the prices, counts and filters of the related lists. `freshRecords`
 * supplies both the `ask` function and the store in which tests look up suitable records, and it
 * runs before each test so that changes don't carry over. Within a test the order of the steps
 * matters: a step that doesn't fit the current status is answered with `statusChangedError` and
 * must leave the record as it was.
 */
import { beforeEach, expect, it } from 'vitest'
import { crm } from '../src/enums/crm'
import type { Store } from './records'
import { freshRecords } from './testing'

const {
  CONTRACT_STATUS,
  AUDIT_STATUS: EXPENSE_STATUS,
  SALES_SETTLE_STATUS,
  CUSTOM_INVOICE_STATUS,
  CONTRACT_QUOTATION_STATUS_TYPE: QUOTATION_STATUS,
} = crm
/**
 * The keys only number the statuses, so they are renamed after the decision they stand for.
 */
const { ONE: ENTRY_PASS, TWO: ENTRY_REJECT } = crm.CONTRACT_FINANCIER_STATUS

let store: Store
let ask: ReturnType<typeof freshRecords>['ask']

beforeEach(() => {
  // The parentheses are required: without them, the opening brace would start a block instead of
  // an assignment to the existing variables.
  ({ store, ask } = freshRecords())
})

const getDetail = async (kind: string, id: number) => (await ask(`/${kind}/detail`, { id })).data
/**
 * Repeats the message of `requireStatus` word for word, so both have to change together.
 */
const statusChangedError = { success: false, msg: '记录状态已改变，请刷新后再试' }

/** A line as the form sends it: some amounts are strings, and `title` is only for the page. */
const line = {
  goods_id: 17,
  unit_price: '180',
  num: '3',
  discount: 8.5,
  discount_money: 81,
  after_discount_money: 459,
  title: '联轴器',
  e___27: 2,
  e___9: 1,
}

it('creates a contract from a quotation, and counts its approved income', async () => {
  const { data: { id: quotationId } } = await ask('/contract_quotation_bill/add', {
    customer_id: 1,
    linkman_id: 1,
    money: '459',
    item_list: [line],
  })
  const quotation = await getDetail('contract_quotation_bill', quotationId)
  // The line costs 180 × 3 = 540 before the discount of 81 and 459 after it. `money` wasn't sent,
  // so it has to be calculated, from strings. Only `e___27` comes back, although the line also has
  // `e___9`, which shows up on contracts instead.
  expect(quotation).toMatchObject({
    audit_status_name: '待审核',
    item_list: [{
      money: 540,
      after_discount_money: 459,
      contract_quotation_bill_id: quotationId,
      goods: { name: '联轴器', unit: { name: '个' } },
      fieldValueList: [{ field_name: 'e___27', the_value: '深灰' }],
    }],
  })
  // `toMatchObject` ignores additional keys, so the absence of `title` needs its own check.
  expect(quotation.item_list[0]).not.toHaveProperty('title')
  await ask('/contract_quotation_bill/audit', { id: quotationId, audit_status: QUOTATION_STATUS.PASS.v })
  expect(await ask('/contract_quotation_bill/edit', { id: quotationId })).toMatchObject(statusChangedError)
  // Returns approved quotations for this product that have no contract yet. The value 2 of
  // `has_create_contract` means no.
  async function getAvailableIds() {
    const filter = { has_create_contract: 2, audit_status: QUOTATION_STATUS.PASS.v, goods_keyword: '联轴器' }
    return (await ask('/contract_quotation_bill/list', filter)).data.map(({ id }: { id: number }) => id)
  }
  expect(await getAvailableIds()).toContain(quotationId)

  const { data: { id } } = await ask('/customer_contract/add', {
    customer_id: '1',
    linkman_id: 1,
    money: '459',
    advance: '50',
    status: CONTRACT_STATUS.WAIT.v,
    has_tax: 1,
    contract_quotation_bill_id: quotationId,
    item_list: quotation.item_list,
  })
  // The contract refers to the quotation, which is therefore no longer on offer for another one.
  expect(await getAvailableIds()).not.toContain(quotationId)
  // A contract that waits for approval can't be edited. The rejection in the next step makes that
  // possible again.
  expect(await ask('/customer_contract/edit', { id })).toMatchObject(statusChangedError)
  await ask('/customer_contract/audit', { id, status: CONTRACT_STATUS.REJECT.v, audit_remark: '交期太短' })
  const [stored] = (await getDetail('customer_contract', id)).item_list
  // The first line keeps its ID and is updated, the second has none and is added. Together they
  // cost 459 + 180 = 639. The status is sent again to put the contract back in the queue for
  // approval.
  await ask('/customer_contract/edit', {
    id,
    money: '639',
    status: CONTRACT_STATUS.WAIT.v,
    has_tax: 1,
    item_list: [{ ...stored, e___9: 3 }, { ...line, goods_id: 18, num: 1 }],
  })
  await ask('/customer_contract/audit', { id, status: CONTRACT_STATUS.PASS.v, audit_remark: '' })
  const { data: { contract_detail, log_list } } = await ask('/customer_contract/audit_view_data', { id })
  // The first line must still have its old ID, along with the new value of `e___9`. The debt is
  // the full 639, as no income has been approved.
  expect(contract_detail).toMatchObject({
    status_name: '通过',
    contract_quotation_bill: { id: quotationId },
    item_list: [{ id: stored.id, fieldValueList: [{ field_name: 'e___9', the_key: '3' }] }, { money: 180 }],
    debt_money: 639,
  })
  // The newest entry comes first, so this reads from the bottom up: added, rejected, edited,
  // approved. The length has to match as well, which proves that the refused edit left no entry.
  expect(log_list).toMatchObject([
    { operation_name: '审核', operation: '通过' },
    { operation_name: '修改' },
    { operation: '退回', content: '交期太短' },
    { operation_name: '新增' },
  ])
  expect(await ask('/customer_contract/del', { id })).toMatchObject(statusChangedError)

  await ask('/customer_financier/income', { contract_id: String(id), money: '100.10' })
  const { data: [entry] } = await ask('/customer_financier/list', { contract_id: String(id), status: 0 })
  expect(entry)
    .toMatchObject({ direction_name: '收入', status_name: '待审', customer_contract: { code: contract_detail.code }, is_advance: 2 })
  // A rejected entry can be corrected, like a rejected contract.
  await ask('/customer_financier/audit', { id: entry.id, status: ENTRY_REJECT.v, audit_remark: '' })
  await ask('/customer_financier/edit', { id: entry.id, money: '100.2', remark: '' })
  // The corrected entry isn't approved yet, so it must not count as income.
  expect(await getDetail('customer_contract', id)).toMatchObject({ income_money: 0 })
  await ask('/customer_financier/audit', { id: entry.id, status: ENTRY_PASS.v, audit_remark: '' })
  expect(await ask('/customer_financier/edit', { id: entry.id, money: 1 })).toMatchObject(statusChangedError)
  // Income is the corrected amount, not the original 100.10, and the debt is 639 − 100.2 = 538.8.
  expect(await getDetail('customer_contract', id)).toMatchObject({ income_money: 100.2, debt_money: 538.8 })
})

it('calculates the price of lines that have a unit price and a quantity, and fills values into formulas', async () => {
  // The first line needs rounding, because 0.1 × 3 gives 0.30000000000000004 in floating point. An
  // empty price counts as missing and makes the calculation fail, whereas 0 is a real price with
  // the valid result 0.
  const lines = [
    { goods_id: 1, unit_price: 0.1, num: '3' },
    { goods_id: 2, unit_price: '', num: 1 },
    { goods_id: 3, unit_price: 0, num: 2 },
  ]
  expect((await ask('/customer_contract/batch_calculate_item_money', { data: lines })).data).toEqual([
    { goods_id: 1, money: { success: true, value: 0.3 } },
    { goods_id: 2, money: { success: false, value: 0 } },
    { goods_id: 3, money: { success: true, value: 0 } },
  ])
  // For a single line, the amount is directly in `money`, not in a nested `value`.
  expect((await ask('/contract_quotation_bill/calculate_item_money', { data: lines[0] })).data).toEqual({ success: true, money: 0.3 })
  // JavaScript writes 1e-7 in exponent form, which the formula must not contain, so the number has
  // to be spelled out. An empty value is filled in as 0.
  const { data } = await ask('/field/formula', { ids: [16, 23], data: { unit_price: 1e-7, num: 2, money: '' } })
  expect(data).toEqual([
    { id: 16, name: 'e___16', formula: '0.0000001*2*0.02' },
    { id: 23, name: 'e___23', formula: 'CASE(0 >= 500000, 0 * 0.015; 0 > 0, 0 * 0.02)' },
  ])
})

it('returns quick filter counts that match the list of a filter view', async () => {
  const view = { filter_view_id: 2, e___7: 1 }
  const { data: { status_count, is_producing_count } } = await ask('/customer_contract/contract_count_statistics', view)
  // `count` covers the matches on all pages, so the page size of 5 doesn't limit it.
  const countContracts = async (more: object) =>
    (await ask('/customer_contract/list_by_filter_view', { ...view, ...more, pageNo: 1, pageSize: 5 })).count!
  // The view contains approved contracts only, hence the zeros, and its whole list has to equal
  // `pass`.
  expect(status_count).toEqual({ draft: 0, wait: 0, pass: await countContracts({}), reject: 0 })
  expect(is_producing_count).toEqual({
    is_producing: await countContracts({ is_producing: 1 }),
    not_producing: await countContracts({ is_producing: 2 }),
  })
  // Two zeros would also match each other, so this makes sure that the comparison above had
  // contracts to count.
  expect(Math.min(...Object.values<number>(is_producing_count))).toBeGreaterThan(0)
  // The two values of `have_debt` must split the view without a gap or an overlap.
  expect(await countContracts({ have_debt: 1 }) + await countContracts({ have_debt: 2 })).toBe(status_count.pass)
  expect(await countContracts({ customer_name: 'ksrc' })).toBe(1)
})

it('lets an accountant reject an invoice request, and issue the invoice after the request was submitted again', async () => {
  // Both contracts are approved and differ in `has_tax`, where 1 means yes and 2 means no.
  const [taxed, untaxed] = [1, 2]
    .map(has_tax => store.customer_contract.find(row => row.status === CONTRACT_STATUS.PASS.v && row.has_tax === has_tax)!)
  const getCounts = async () => (await ask('/customer_invoice/status_statistics', { keyword: taxed.code })).data
  // The contract may already have invoices, so later checks compare with these counts instead of
  // fixed numbers.
  const before = await getCounts()
  const form = { customer_contract_id: taxed.id, money: '200', apply_remark: '尽快', e___33: 1, attachment_list: [{ url: '/a.png' }] }
  expect(await ask('/customer_invoice/add', { ...form, customer_contract_id: untaxed.id }))
    .toMatchObject({ success: false, msg: '当前合同不含税，无法申请开票。' })
  const { data: { id } } = await ask('/customer_invoice/add', form)
  await ask('/customer_invoice/finish_or_reject', { id, status: CUSTOM_INVOICE_STATUS.REJECT.v, handler_remark: '缺税号' })
  // An empty object in an expected list accepts any entry, but the number of entries must still
  // match.
  expect(await getDetail('customer_invoice', id)).toMatchObject({
    status_name: '退回',
    handler_remark: '缺税号',
    apply_user: { real_name: '陈立峰' },
    applyFieldValue: [{ the_key: '1' }],
    applyFieldList: [{ label: '发票类型' }, {}],
  })
  // A rejected request keeps its ID when it is submitted again, and only then can the invoice be
  // issued.
  await ask('/customer_invoice/re_apply', { ...form, id, e___34: '9132' })
  await ask('/customer_invoice/finish_or_reject', {
    id,
    status: CUSTOM_INVOICE_STATUS.FINISH.v,
    handler_remark: '',
    e___35: '0443',
    attachment_list: [],
  })
  // The values of `e___33`, `e___34` and `e___35` were sent in different steps and have to be kept
  // together. The log has one entry for each of the four successful steps.
  expect(await getDetail('customer_invoice', id)).toMatchObject({
    status_name: '开票完毕',
    invoice_info_attachments: [{}],
    fieldValueList: [{}, { the_value: '9132' }, { the_value: '0443' }],
    log_list: [{}, {}, { content: '缺税号' }, { operation_name: '开票申请' }],
  })
  // The total grows by one only, so the refused request for the untaxed contract wasn't stored,
  // and submitting again didn't create a second one.
  expect(await getCounts()).toEqual({ ...before, total: before.total + 1, finish: before.finish + 1 })
  expect(await ask('/customer_invoice/del', { id })).toMatchObject(statusChangedError)
})

it('settles an expense only after its approval, and can undo the settlement', async () => {
  const getCounts = async () =>
    (await ask('/sales_expense/status_statistics', { customer_id: 1, audit_status: EXPENSE_STATUS.PASS.v })).data
  const before = await getCounts()
  const { data: { id } } = await ask('/sales_expense/add', {
    customer_id: 1,
    customer_contract_id: '',
    expenses_date: '2024-05-01',
    type_id: 1,
    money: '12.34',
    attachments: [],
    e___37: '周',
  })
  // The expense isn't approved yet, so it can't be settled.
  expect(await ask('/sales_expense/settle', { id, settle_status: SALES_SETTLE_STATUS.ALREADY_SETTLE.v })).toMatchObject(statusChangedError)
  await ask('/sales_expense/audit', { id, audit_status: EXPENSE_STATUS.PASS.v })
  await ask('/sales_expense/settle', {
    id,
    settle_status: SALES_SETTLE_STATUS.ALREADY_SETTLE.v,
    settle_remark: '已转账',
    attachment_list: [],
  })
  // The empty contract ID means that there is no contract, which gives null instead of an error.
  // The three log entries show that the refused settlement wasn't recorded.
  expect(await getDetail('sales_expense', id)).toMatchObject({
    type: { name: '差旅费' },
    customer_contract: null,
    audit_status_name: '通过',
    settle_status_name: '已结算',
    settle_user: { real_name: '陈立峰' },
    log_list: [{ operation: '已结算' }, { operation: '通过' }, {}],
  })
  expect(await getCounts()).toEqual({ ...before, audit_pass: before.audit_pass + 1, already_settle: before.already_settle + 1 })
  await ask('/sales_expense/settle', { id, settle_status: SALES_SETTLE_STATUS.NOT_SETTLE.v })
  // Undoing moves the expense from one settlement count to the other, while its approval stays.
  expect(await getCounts()).toEqual({ ...before, audit_pass: before.audit_pass + 1, not_settle: before.not_settle + 1 })
})

it('filters lists for the detail page of a contract or customer', async () => {
  const busyContract = store.customer_contract.find(({ id }) => id === 25)!
  for (const [path, condition] of [
    ['/customer_financier/list', { contract_id: '25' }],
    ['/customer_invoice/list', { customer_contract_id: 25, archive_list: 1 }],
    ['/sales_expense/list', { customer_contract_code: busyContract.code }],
    ['/contract_quotation_bill/list', { customer_id: 25 }],
    ['/customer_contract/list', { customer_id: 25 }],
  ] as const) {
    // A condition that the list ignored would give two equal counts, and one that matched nothing
    // would give 0. The path is included so that a failure shows which list it was.
    const [ownCount, totalCount] = [(await ask(path, condition)).count!, (await ask(path)).count!]
    expect([path, ownCount > 15, ownCount < totalCount]).toEqual([path, true, true])
  }
  expect((await ask('/produce_bill/list', { customer_contract_id: 2 })).data)
    .toMatchObject([{ craft_list: [{}, {}, {}, {}, {}], status_name: '生产中' }])
  expect((await ask('/produce_project/list', { customer_contract_id: 2 })).data)
    .toMatchObject([{ produce_bill_total_count: 1, produce_bill_total_plan_num: 3 }])
  expect((await ask('/purchase_bill/list', { customer_contract_code: store.customer_contract[1].code, customer_contract_id: '2' })).data[0])
    .toMatchObject({ purchase_total_num: expect.any(Number), audit_status_name: '待审' })
})

it.each([
  ['/purchase_bill/list', 'keyword', (row: any) => row.supplier.name],
  ['/purchase_bill/purchase_bill_goods_selector', 'keyword', (row: any) => row.purchase_bill.supplier.name],
  ['/customer_contract/stock_out_goods_selector', 'keyword', (row: any) => row.customer_contract.customer.name],
  ['/produce_bill/stock_in_produce_bill_selector', 'produce_bill_code', (row: any) => row.code],
])('filters %s by %s', async (path, key, getText) => {
  // The text comes from an existing row, so the filter has at least one match.
  const text = getText((await ask(path)).data[0])
  const { data } = await ask(path, { [key]: text })
  // Sets ignore how many rows there are: the result must not be empty, and every row must have the
  // text that was searched for.
  expect(new Set(data.map(getText))).toEqual(new Set([text]))
})
