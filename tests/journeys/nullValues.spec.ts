import { service } from '../../src/enums/service'
import { expect, open, test, top } from '../fixtures'

/** For each page, a text that is visible after its data has loaded. */
const pages = {
  'packageCRM/contract/Audit?id=1': '销售总数',
  'packageCRM/contract/Detail?id=1': '销售总数',
  'packageCRM/contract/Edit?id=1': '合同商品',
  'packageCRM/contractQuotation/Detail?id=1': '报价日期',
  'packageCRM/contractQuotation/Edit?id=1': '报价日期',
  'packageCRM/customer/Edit?id=1': '同客户名',
  'packageCRM/invoice/Audit?id=1': '开票金额',
  'packageCRM/salesExpense/Add?id=1': '支出日期',
  'packageCRM/salesExpense/List': '全部(0)',
  'packagePlanDevice/deviceOrder/AuditDetail?id=1': '故障描述',
  'packagePlanDevice/deviceOrder/Detail?id=1': '故障描述',
  'packagePlanDevice/deviceOrder/Edit?id=1': '报修设备',
  'packagePlanDevice/deviceOrder/Finish?id=1': '使用备件',
  'packagePlanDevice/deviceOrder/Log?id=1': '暂无数据',
  'packagePlanDevice/inspectionPlan/Detail?id=1': '计划周期',
  'packagePlanDevice/spotCheckRecord/Detail?id=1': '点检时间',
  'packageSinglePage/FeedbackOrderProgress?id=1&data_type=2&enterprise_id=1': '售后师傅',
  'packageSetting/user/trackMap?id=1': '最新定位时间',
}

test('pages work if the backend returns null for missing values', async ({ signedIn: page, backend }) => {
  const errors: string[] = []
  const recordError = (text: string) => /TypeError/.test(text) && errors.push(`${page.url()} ${text}`)
  page.on('pageerror', ({ stack = '' }) => recordError(stack))
  page.on('console', message => recordError(message.text()))
  backend.sayNull()
  backend.next('/enterprise_config/get_by_module', { envelope: { success: true, data: null } }, 20)
  backend.next('/sales_expense/status_statistics', { envelope: { success: true, data: { not_settle: null, already_settle: null } } })
  const { v: operation_type } = service.SEVERY_PROSGRESS_STATUS.DISPATCHED
  // The technician has left the enterprise, so the handler is null.
  backend.next('/feedback/progress', { envelope: {
    success: true,
    data: { order: { operation_steps: [operation_type] }, log_list: { data: [{ operation_type, node_info: { handlers: [null] } }] } },
  } })
  for (const [route, text] of Object.entries(pages)) {
    await open(page, `/${route}`)
    await expect(top(page)).toContainText(text)
    await expect(top(page)).not.toContainText(/NaN|undefined/)
  }
  // Switch the last page from the map to the text.
  await top(page).getByText('文本').locator('visible=true').click()
  await expect(top(page)).toContainText('暂无数据')
  expect(errors).toEqual([])
})

test('saves a customer whose address has no street, in an enterprise without extension fields', async ({ signedIn: page, backend }) => {
  const { name } = backend.store.customer[1]
  backend.next('/field/list', { envelope: { success: true, data: null } })
  backend.next('/customer/detail', { envelope: { success: true, data: {
    id: 2,
    name,
    tag_ids: null,
    default_linkman: { name: '许安', mobile: null },
    default_address: { id: 1, address: null, full_address: null },
  } } })
  await open(page, '/packageCRM/customer/Edit?id=2')
  await expect(top(page).locator('input').nth(1)).toHaveValue(name)
  await top(page).getByText('保存', { exact: true }).click()
  await expect(page.getByText('修改成功')).toBeVisible()
})

test('shows the progress of a request if missing records are empty lists', async ({ page, address, backend }) => {
  const data = { feedback: { content: '主轴异响' }, order: [], new_order: [], send_repair: [], log_list: [] }
  backend.next('/feedback/progress', { envelope: { success: true, data } })
  await page.goto(`${address}/#/packageSinglePage/FeedbackOrderProgress?id=1&data_type=2&enterpriseId=1`)
  await expect(top(page)).toContainText('维修进度')
  await expect(top(page)).toContainText('主轴异响')

  backend.next('/feedback/progress', { envelope: { success: true, data: [] } })
  await page.reload()
  await expect(top(page).getByText('重试')).toBeVisible()
})
