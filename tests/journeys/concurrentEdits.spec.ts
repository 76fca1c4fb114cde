import type { Page } from '@playwright/test'
import { crm } from '../../src/enums/crm'
import { service } from '../../src/enums/service'
import { sumField } from '../../src/utils/decimal'
import { test as base, expect, open, sheet, sign, signIn, tap, top } from '../fixtures'

const { AUDIT_STATUS, CONTRACT_QUOTATION_STATUS_TYPE, CONTRACT_STATUS, CUSTOM_INVOICE_STATUS, SALES_SETTLE_STATUS } = crm
const { TWO: ENTRY_REJECTED, THREE: ENTRY_PENDING } = crm.CONTRACT_FINANCIER_STATUS
const { DEVICE_ORDER_STATUS } = service

/** Adds `colleague`, the page of a second signed-in user, to test changes by two users at the same time. */
const test = base.extend<{ colleague: Page }>({
  colleague: async ({ browser, address, backend }, use) => {
    const user = backend.store.user.find(({ real_name }) => real_name === '罗永强')!
    user.data_fun = backend.store.user[0].data_fun
    const page = await (await browser.newContext()).newPage()
    await page.goto(address)
    await signIn(page, backend.accountOf(user.real_name))
    await expect(page.getByText('知识库').first()).toBeVisible()
    await use(page)
  },
})

const field = (page: Page, title: string) => top(page).locator('.form-row', { hasText: title }).first()
const type = (page: Page, title: string, text: string) => field(page, title).locator('input, textarea').first().fill(text)

async function save(page: Page, button = '保存') {
  await tap(page, button)
  // The success message may still be that of the previous record, so wait until the form has closed, too.
  await expect(page).not.toHaveURL(/\/Edit/)
  await expect(page.getByText('修改成功')).toBeVisible()
}

test('saving a record keeps the changes that a colleague has made to other fields in the meantime', async ({ signedIn: page, colleague, backend }) => {
  const { customer: [customer], device: [device], customer_contract } = backend.store
  const contract = customer_contract.find(({ status, item_list }) => status === CONTRACT_STATUS.DRAFT.v && item_list.length > 1)!
  contract.advance = 0
  const goodsCount = contract.item_list.length
  const edits: [route: string, button: string, colleagueEdit: () => Promise<unknown>, ownEdit: () => Promise<unknown>][] = [
    [`/packageCRM/customer/Edit?id=${customer.id}`, '保存', () => type(colleague, '地址', '星湖街 218 号'), () => type(page, '姓名', '江海')],
    [`/packagePlanDevice/device/Edit?id=${device.id}`, '保存', () => type(colleague, '设备规格', 'VMC-850'), () => type(page, '设备名称', '立式加工中心')],
    [`/packageCRM/contract/Edit?id=${contract.id}`, '存为草稿', async () => {
      await top(colleague).getByLabel('删除').first().click()
      await colleague.getByText('确定', { exact: true }).click()
    }, () => type(page, '备注', '周末送货')],
  ]
  for (const [route, button, colleagueEdit, ownEdit] of edits) {
    for (const userPage of [page, colleague]) {
      await open(userPage, route)
      await expect(top(userPage).getByText(button, { exact: true })).toBeVisible()
    }
    await colleagueEdit()
    await save(colleague, button)
    await ownEdit()
    await save(page, button)
  }
  const getDefaultAddress = (id: number) =>
    backend.store.address.find(({ customer_id, is_default }) => customer_id === id && is_default === 1)
  expect(getDefaultAddress(customer.id)).toMatchObject({ address: '星湖街 218 号' })
  expect(backend.store.linkman.find(({ customer_id, is_default }) => customer_id === customer.id && is_default === 1))
    .toMatchObject({ name: '江海' })
  expect(device).toMatchObject({ name: '立式加工中心', standard: 'VMC-850' })
  expect(contract).toMatchObject({
    remark: '周末送货',
    item_list: { length: goodsCount - 1 },
    money: sumField(contract.item_list, 'after_discount_money'),
  })
  // The formula field is calculated with the latest goods.
  expect(contract.fieldValueList).toContainEqual(expect.objectContaining({ the_value: String(contract.money * 0.02) }))

  // While the user signs and edits the phone number of the default contact, a colleague signs, too, and selects another
  // default contact. The user's signature replaces the colleague's, but the new contact keeps its own phone number.
  const signatureField = {
    ...backend.store.field.find(({ module }) => module === 'customer')!,
    id: 9000,
    name: 'e___9000',
    label: '负责人签字',
    type: 'sign' as const,
  }
  backend.store.field.push(signatureField)
  await open(page, `/packageCRM/customer/Edit?id=${customer.id}`)
  await type(page, '电话', '13900000009')
  await tap(page, '点击此处签字')
  await sign(page)
  await tap(page, '确定')
  await expect(field(page, '负责人签字').locator('img')).toBeAttached()
  customer.fieldValueList!.push({ field_name: 'e___9000', the_value: '[{"url":"theirs.png"}]' })
  const oldContact = backend.store.linkman.find(({ customer_id, is_default }) => customer_id === customer.id && is_default === 1)!
  backend.store.linkman.push({ ...oldContact, id: 990, name: '方敏', mobile: '13800000990' })
  oldContact.is_default = 2
  await tap(page, '保存')
  await expect(page.getByText('默认联系人已更换')).toBeVisible()
  expect(backend.store.linkman.at(-1)).toMatchObject({ name: '方敏', mobile: '13800000990' })
  expect(JSON.parse(customer.fieldValueList!.at(-1)!.the_value)).toEqual([expect.objectContaining({ original_name: expect.any(String) })])
})

test('saving a repair order or receipt doesn\'t restart a device that a colleague has stopped, and a changed receipt has to be signed again', async ({ signedIn: page, colleague, backend }) => {
  const order = backend.store.device_order.find(({ status, receive_user_id }) =>
    status === DEVICE_ORDER_STATUS.EXECUTING.v && receive_user_id === 1)!
  const device = backend.store.device.find(({ id }) => id === order.device_order_relation_list[0].device_id)!
  const describeFault = () => top(page).locator('textarea').first().fill('主轴异响')
  for (const [openForm, successMessage, fillIn] of [
    [() => open(page, `/packagePlanDevice/deviceOrder/Edit?id=${order.id}`), '修改成功', describeFault],
    [async () => {
      await open(page, `/packagePlanDevice/device/Detail?id=${device.id}`)
      await tap(page, '维修工单')
      await tap(page, '创建维修工单')
    }, '新增成功', async () => {
      await describeFault()
      await tap(page, '暂不派单')
    }],
    [async () => {
      await open(page, '/packagePlanDevice/deviceOrder/Edit')
      await tap(page, '选择')
      await top(page).locator('input').first().fill(device.name)
      await top(page).getByText(device.code).click()
      await tap(page, '确定(1)')
    }, '新增成功', async () => {
      await describeFault()
      await tap(page, '暂不派单')
    }],
    [() => open(page, `/packagePlanDevice/deviceOrder/Finish?id=${order.id}`), '回执已提交成功', async () => {
      await field(page, '故障原因').getByText('请选择').click()
      await sheet(page).getByText('确定').click()
    }],
  ] as const) {
    device.device_status_id = 1
    await openForm()
    await fillIn()
    await open(colleague, `/packagePlanDevice/device/Detail?id=${device.id}`)
    await top(colleague).getByLabel('更多').click()
    await sheet(colleague).getByText('切换状态').click()
    await sheet(colleague).getByText('停用', { exact: true }).click()
    await expect.poll(() => device.device_status_id).not.toBe(1)
    const stoppedStatus = device.device_status_id
    await tap(page, '保存')
    await expect(page.getByText(successMessage)).toBeVisible()
    expect(device.device_status_id).toBe(stoppedStatus)
  }

  // A colleague changes the device of the order after the customer has signed. The customer has to sign again.
  await tap(page, '不邀请')
  await expect(page).not.toHaveURL(/Finish/)
  order.status = DEVICE_ORDER_STATUS.EXECUTING.v
  await open(page, `/packagePlanDevice/deviceOrder/Finish?id=${order.id}`)
  await tap(page, '点击此处签字')
  await sign(page)
  await tap(page, '确定')
  await expect(top(page).getByText('点击此处签字')).toBeHidden()
  const otherDevice = backend.store.device.find(({ id }) => id !== device.id)!
  order.device_order_relation_list[0].device_id = otherDevice.id
  await tap(page, '保存')
  await expect(page.getByText('请核对后重新签字')).toBeVisible()
  await expect(top(page).getByText(otherDevice.name)).toBeVisible()
  await expect(top(page).getByText('点击此处签字')).toBeVisible()
  expect(order.status).toBe(DEVICE_ORDER_STATUS.EXECUTING.v)
})

test('doesn\'t submit a decision on a record that has changed in the meantime, and shows the changes', async ({ signedIn: page, colleague, backend }) => {
  const contract = backend.store.customer_contract.find(({ status }) => status === CONTRACT_STATUS.WAIT.v)!
  await open(page, `/packageCRM/contract/Audit?id=${contract.id}`)
  await top(page).locator('textarea').fill('再让一点')
  await open(colleague, `/packageCRM/contract/Audit?id=${contract.id}`)
  await tap(colleague, '通过')
  await expect.poll(() => contract.status).toBe(CONTRACT_STATUS.PASS.v)
  backend.next('/customer_contract/audit_view_data', { cut: true })
  await tap(page, '退回')
  await expect(page.getByText('请求失败')).toBeVisible()
  await tap(page, '退回')
  await expect(page.getByText('内容已更新，请核对后再提交')).toBeVisible()
  await expect(top(page).getByText('罗永强')).toBeVisible()
  expect(contract.status).toBe(CONTRACT_STATUS.PASS.v)
  await tap(page, '合同')
  await expect(top(page).locator('textarea')).toHaveValue('再让一点')

  const pendingContract = backend.store.customer_contract.find(({ status }) => status === CONTRACT_STATUS.WAIT.v)!
  await open(page, `/packageCRM/contract/Audit?id=${pendingContract.id}`)
  await expect(top(page).getByText(pendingContract.code)).toBeVisible()
  backend.next('/customer_contract/audit_view_data', { delay: 1000 })
  await tap(page, '通过')
  await page.goBack()
  await expect.poll(() => pendingContract.status, 'is approved even if the user goes back immediately').toBe(CONTRACT_STATUS.PASS.v)
  await expect(page).not.toHaveURL(new RegExp(`id=${pendingContract.id}$`))

  // The remark, which the user hasn't edited, is updated with the record. Otherwise the next tap would overwrite the
  // colleague's remark with the old one.
  const expense = backend.store.sales_expense.find(({ audit_status, settle_status }) =>
    audit_status === AUDIT_STATUS.PASS.v && settle_status === SALES_SETTLE_STATUS.NOT_SETTLE.v)!
  for (const userPage of [page, colleague]) {
    await open(userPage, `/packageCRM/salesExpense/Audit?id=${expense.id}&page_type=settle`)
    await expect(top(userPage).getByText('结算备注')).toBeVisible()
  }
  await top(colleague).locator('textarea').fill('已转账')
  await tap(colleague, '提交')
  await expect.poll(() => expense.settle_remark).toBe('已转账')
  await tap(page, '提交')
  await expect(page.getByText('内容已更新，请核对后再提交')).toBeVisible()
  await tap(page, '销售费用')
  await expect(top(page).locator('textarea')).toHaveValue('已转账')

  // The form only gets the name of a record that the colleague has linked. The next tap must not delete the link.
  const invoice = backend.store.customer_invoice.find(({ status }) => status === CUSTOM_INVOICE_STATUS.FINISH.v)!
  const [template] = backend.store.field
  backend.store.field.push({
    ...template,
    id: 9000,
    name: 'e___9000',
    label: '关联设备',
    type: 'association_object',
    module: 'customer_invoice_handler',
    must_fill: 2,
    data: '{"module":"device"}',
  })
  for (const userPage of [page, colleague]) {
    await open(userPage, `/packageCRM/invoice/Audit?id=${invoice.id}&page_type=2`)
    await expect(field(userPage, '关联设备')).toContainText('请选择')
  }
  const { id, name } = backend.store.device[0]
  await field(colleague, '关联设备').getByText('请选择').click()
  await top(colleague).getByText(name).first().click()
  await tap(colleague, '开票完毕')
  const getLinkedId = () => invoice.handlerFieldValue.find(({ field_name }: any) => field_name === 'e___9000')?.association_data?.id
  await expect.poll(getLinkedId).toBe(id)
  await tap(page, '开票完毕')
  await tap(page, '开票')
  await expect(field(page, '关联设备')).toContainText(name)
  await tap(page, '开票完毕')
  await expect(page).not.toHaveURL(/invoice/)
  expect(getLinkedId()).toBe(id)

  const entry = backend.store.customer_financier.find(({ status }) => status === ENTRY_PENDING.v)!
  await open(page, `/packageCRM/financier/Edit?id=${entry.id}`)
  await expect(top(page).getByText('提交审核')).toBeVisible()
  entry.status = ENTRY_REJECTED.v
  await tap(page, '提交审核')
  await expect(page.getByText('收支状态已更新')).toBeVisible()
  expect(entry.status).toBe(ENTRY_REJECTED.v)

  const quotation = backend.store.contract_quotation_bill.find(({ audit_status }) =>
    audit_status === CONTRACT_QUOTATION_STATUS_TYPE.WAIT.v)!
  await open(page, `/packageCRM/contractQuotation/Detail?id=${quotation.id}`)
  await expect(top(page).getByText('审核', { exact: true })).toBeVisible()
  await open(colleague, `/packageCRM/contractQuotation/Audit?id=${quotation.id}`)
  await tap(colleague, '通过')
  await expect.poll(() => quotation.audit_status).toBe(CONTRACT_QUOTATION_STATUS_TYPE.PASS.v)
  await tap(page, '审核')
  await expect(page.getByText('报价单已更新，请先查看审核日志')).toBeVisible()

  const order = backend.store.device_order.find(({ status }) => status === DEVICE_ORDER_STATUS.DISPATCH.v)!
  const [ownId, colleagueId] = ['陈立峰', '罗永强'].map(name => backend.store.user.find(({ real_name }) => real_name === name)!.id)
  Object.assign(order, { status: DEVICE_ORDER_STATUS.WAIT_RECEIVE.v, handler_ids: [ownId, colleagueId] })
  await open(page, `/packagePlanDevice/deviceOrder/Detail?id=${order.id}`)
  await top(page).getByLabel('更多').click()
  await sheet(page).getByText('转派').click()
  await tap(page, '转派到团队')
  await top(page).locator('textarea').fill('设备在华南')
  await open(colleague, `/packagePlanDevice/deviceOrder/Detail?id=${order.id}`)
  await tap(colleague, '接单')
  await tap(colleague, '确认')
  await expect.poll(() => order.status).toBe(DEVICE_ORDER_STATUS.EXECUTING.v)
  await tap(page, '转派')
  await expect(page.getByText('工单有新进展，请核对后再提交')).toBeVisible()
  await expect(top(page).getByText('接单')).toBeVisible()
  expect(order.receive_user_id).toBe(colleagueId)
  await page.goBack()
  await expect(top(page).locator('textarea')).toHaveValue('设备在华南')
})

test('two users can\'t create two contracts from one quotation, or two repair orders from one maintenance record', async ({ signedIn: page, colleague, backend }) => {
  const { contract_quotation_bill, customer_contract, device_order } = backend.store
  const quotation = contract_quotation_bill.findLast(({ id, audit_status }) =>
    audit_status === CONTRACT_QUOTATION_STATUS_TYPE.PASS.v && !customer_contract.some(row => row.contract_quotation_bill_id === id))!
  for (const userPage of [page, colleague]) {
    await open(userPage, '/packageCRM/contract/List')
    await top(userPage).getByLabel('新增').click()
    await userPage.getByText('报价单创建').click()
    await top(userPage).getByText(quotation.code).click()
    await type(userPage, '预付款', '0')
  }
  await tap(colleague, '存为草稿')
  await expect(colleague).toHaveURL(/contract\/Detail/)
  const contractCount = customer_contract.length
  await tap(page, '存为草稿')
  await expect(page.getByText(`该报价单已生成合同 ${customer_contract.at(-1)!.code}`)).toBeVisible()

  for (const userPage of [page, colleague]) {
    await open(userPage, '/packagePlanDevice/inspectionRecord/List')
    await top(userPage).getByText('转维修工单处理').first().click()
    await top(userPage).locator('textarea').first().fill('油位过低')
    await tap(userPage, '暂不派单')
  }
  await tap(colleague, '保存')
  await expect(colleague).toHaveURL(/deviceOrder\/Detail/)
  const orderCount = device_order.length
  await tap(page, '保存')
  await expect(page.getByText(`该异常已转为维修工单 ${device_order.at(-1)!.code}`)).toBeVisible()
  expect([customer_contract.length, device_order.length]).toEqual([contractCount, orderCount])
})
