import type { Page } from '@playwright/test'
import { expect, test, top } from '../fixtures'

const home = (page: Page, name: string) => top(page).getByText(name, { exact: true }).last()
const field = (page: Page, label: string) => top(page).locator('.form-row', { hasText: label })
const sheet = (page: Page) => top(page).locator('.u-popup__content:visible')

async function chooseMore(page: Page, action: string) {
  await top(page).getByLabel('更多').click()
  await sheet(page).getByText(action).click()
}

test('the archive of devices: found, bound, switched, changed and deleted', async ({ signedIn: page, backend }) => {
  const device = backend.store.device.find(({ name }) => name === '3 号桥式起重机')!
  device.device_status_id = 4
  device.is_have_plan = 2
  backend.store.device_qr_code.forEach(code => code.device_id = code.device_id === device.id ? null : code.device_id)

  await home(page, '设备档案').click()
  await expect(top(page).getByText('共 30 条数据')).toBeVisible()
  await top(page).getByLabel('筛选').click()
  await sheet(page).getByText('停用', { exact: true }).click()
  await sheet(page).getByText('未绑定').click()
  await sheet(page).getByText('确定').click()
  await expect(top(page).getByText('共 2 条数据')).toBeVisible()
  await top(page).getByText(device.name).click()

  await top(page).getByText('绑定二维码').click()
  await sheet(page).getByText('确定').click()
  await expect(page.getByText('请填写数字二维码编号')).toBeVisible()
  await sheet(page).locator('input').fill('1001')
  await sheet(page).getByText('确定').click()
  await expect(page.getByText('该二维码已绑定其他设备')).toBeVisible()
  await sheet(page).locator('input').fill('1035')
  await sheet(page).getByText('确定').click()
  await expect(top(page).getByText('二维码编号：1035')).toBeVisible()

  await chooseMore(page, '切换状态')
  await sheet(page).getByText('维修中').click()
  await expect(page.getByText('设备状态修改成功')).toBeVisible()
  await expect(top(page).getByText('维修中').first()).toBeVisible()

  await top(page).getByText('查看').click()
  await expect(top(page).getByText(`[${device.name}]物料清单`)).toBeVisible()
  await expect(top(page).getByText('直线导轨')).toBeVisible()
  await page.goBack()

  await top(page).getByText('修改', { exact: true }).click()
  await field(page, '设备名称').locator('input').fill('')
  await top(page).getByText('保存').click()
  await expect(page.getByText('请填写设备名称')).toBeVisible()
  await field(page, '设备名称').locator('input').fill('南跨起重机')
  // Inputs tell of fast typing after a tenth of a second.
  await page.waitForTimeout(300)
  const { category_id, workshop_id, produce_line_id, team_id, resp_user_id } = device
  await top(page).getByText('保存').click()
  await expect(top(page).getByText('南跨起重机')).toBeVisible()
  expect(device).toMatchObject({ name: '南跨起重机', device_status_id: 3, category_id, workshop_id, produce_line_id, team_id, resp_user_id })
  expect(device.avatars).toEqual([expect.stringContaining('/img/machines/gantry.png')])

  await chooseMore(page, '删除')
  await expect(page.getByText(`真的要删除 [ 南跨起重机-${device.code} ]吗?`)).toBeVisible()
  await page.getByText('删除', { exact: true }).last().click()
  await expect(top(page).getByText('设备档案')).toBeVisible()
  await expect(top(page).getByText('南跨起重机')).toHaveCount(0)
})
