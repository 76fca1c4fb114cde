import type { Page } from '@playwright/test'
import { expect, test, top } from '../fixtures'

const report = 'packageSinglePage/FeedbackBySingle?pageType=single&enterpriseId=1&qrId=S1000&singleProductId=1&customerId=1'

const field = (page: Page, title: string) => top(page).locator('.form-row', { hasText: title }).locator('input, textarea').first()

test('a stranger reports a fault once, however slow the line is', async ({ page, address, backend }) => {
  await page.goto(`${address}/#/${report}`)
  await expect(page.getByText('立式加工中心')).toBeVisible()
  await expect(field(page, '联系人')).toHaveValue('张伟明')

  await top(page).getByText('保存').click()
  await expect(page.getByText('请填写故障描述')).toBeVisible()
  await field(page, '故障描述').fill('主轴高速时异响')
  await field(page, '电话').fill('0512-6888')
  await top(page).getByText('保存').click()
  await expect(page.getByText('电话请填写正确数字')).toBeVisible()
  await field(page, '电话').fill('051268881234')

  backend.next('/feedback/customer_add', { delay: 1500 })
  await top(page).getByText('保存').click()
  await page.waitForTimeout(1100)
  await top(page).getByText('保存').click({ force: true })
  await page.getByText('确认', { exact: true }).click()
  await expect(page).toHaveURL(/SubmintSuccess/)

  const [sent, ...again] = backend.store.feedback.filter(({ content }) => content === '主轴高速时异响')
  expect(again).toEqual([])
  expect(sent).toMatchObject({ single_ids: [1], linkman_mobile: '051268881234', address: '长江北路 228 号' })
  expect(backend.calls.filter(({ params }) => params.token)).toEqual([])
})

test('what was typed outlives a refusal and a machine that could not be loaded', async ({ page, address, backend }) => {
  backend.next('/single/mini_single_feedback_data', { status: 500 })
  await page.goto(`${address}/#/${report}`)
  await field(page, '故障描述').fill('开机后无显示')
  await field(page, '联系人').fill('李师傅')
  await field(page, '电话').fill('13620000000')
  await page.getByText('点击重试').click()
  await expect(page.getByText('立式加工中心')).toBeVisible()
  await expect(field(page, '联系人')).toHaveValue('李师傅')

  backend.next('/feedback/customer_add', { envelope: { success: false, msg: '系统繁忙' } })
  await top(page).getByText('保存').click()
  await expect(page.getByText('系统繁忙')).toBeVisible()
  await expect(field(page, '故障描述')).toHaveValue('开机后无显示')
  await top(page).getByText('保存').click()
  await expect(page.getByText('稍后会跟您联系')).toBeVisible()
  expect(backend.store.feedback.at(-1)).toMatchObject({ content: '开机后无显示', linkman_name: '李师傅', single_ids: [1], customer_id: 1 })
})
