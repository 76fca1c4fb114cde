import type { Page } from '@playwright/test'
import { grant } from '../../backend/records/rights'
import { chooseOnWheel, expect, field, open, pixel, selectFiles, sheet, tap, test, top } from '../fixtures'

async function selectAction(page: Page, action: string) {
  await top(page).getByLabel('更多').click()
  await sheet(page).getByText(action).click()
}

test('filters devices, binds a QR code, changes the status and the data of a device, and deletes it', async ({ signedIn: page, backend }) => {
  // The device is out of use and has no QR code.
  const device = backend.store.device.find(({ name }) => name === '3 号桥式起重机')!
  device.device_status_id = 4
  backend.store.device_qr_code.forEach(code => code.device_id = code.device_id === device.id ? null : code.device_id)

  await tap(page, '设备档案')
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

  await selectAction(page, '切换状态')
  backend.hold('/device/detail')
  await sheet(page).getByText('维修中').click()
  await expect(page.getByText('设备状态修改成功')).toBeVisible()
  // The page shows the new status before it has reloaded.
  await expect(top(page).getByText('设备状态', { exact: true }).locator('xpath=..')).toContainText('维修中')
  backend.release()

  await top(page).getByText('查看').click()
  await expect(top(page).getByText(`[${device.name}]物料清单`)).toBeVisible()
  await expect(top(page).getByText('直线导轨')).toBeVisible()
  await page.goBack()

  // Each tab loads its records when it opens, because some users have no permission for them.
  expect(backend.calls.map(({ path }) => path)).not.toContain('/inspection_plan/list')
  await top(page).getByText('维修工单', { exact: true }).click()
  await top(page).getByText('创建维修工单').click()
  await expect(top(page).getByText(device.name)).toBeVisible()
  await top(page).locator('textarea').first().fill('大车行走时抖动')
  await top(page).getByText('暂不派单').click()
  // The user has no permission to list all devices.
  backend.next('/device/list', { envelope: { success: false, msg: '没有权限' } })
  await top(page).getByText('保存').click()
  await expect(page).toHaveURL(/deviceOrder\/Detail/)
  expect(backend.store.device_order.at(-1))
    .toMatchObject({ profile: '大车行走时抖动', device_order_relation_list: [{ device_id: device.id }] })
  await page.goBack()
  await expect(top(page).getByText('大车行走时抖动')).toBeVisible()
  await top(page).getByText('设备详情').last().click()

  await top(page).getByText('修改', { exact: true }).click()
  await field(page, '设备名称').locator('input').fill('')
  await top(page).getByText('保存').click()
  await expect(page.getByText('请填写设备名称')).toBeVisible()
  await field(page, '设备名称').locator('input').fill('南跨起重机')
  await field(page, '设备类别').getByText('起重').click()
  await sheet(page).getByText('起重').first().click()
  await sheet(page).getByText('涂装').click()
  // The upload of the first photo finishes last.
  backend.hold('/upload/upload_goods_avatar')
  const photos = ['1.png', '2.jpg'].map(name => ({ name, mimeType: 'image/png', buffer: pixel }))
  await selectFiles(() => top(page).getByLabel('添加图片').click(), page, photos)
  await expect(top(page).getByText('上传中')).toHaveCount(1)
  backend.release()
  await expect(top(page).getByText('上传中')).toHaveCount(0)
  // After a rejection, the form reloads the options, because the selected option may have been deleted. It keeps the
  // selection.
  backend.next('/device/edit', { envelope: { success: false, msg: '名称重复' } })
  await top(page).getByText('保存').click()
  await expect(page.getByText('名称重复')).toBeVisible()
  await expect(page.getByText('名称重复')).toBeHidden()
  await expect(field(page, '设备类别').getByText('涂装')).toBeVisible()
  const { workshop_id, produce_line_id, team_id, resp_user_id } = device
  // The form loads the latest version of the device before it saves. Only the next request, by the detail page, fails.
  backend.next('/device/detail', {})
  backend.next('/device/detail', { cut: true })
  await top(page).getByText('保存').click()
  await expect(page.getByText('请求失败')).toBeVisible()
  await top(page).getByText('查看').click()
  await expect(top(page).getByText('直线导轨')).toBeVisible()
  await page.goBack()
  await expect(top(page).getByText('南跨起重机').first()).toBeVisible()
  expect(device)
    .toMatchObject({ name: '南跨起重机', device_status_id: 3, category_id: 31, workshop_id, produce_line_id, team_id, resp_user_id })
  expect(device.avatars).toEqual(['/img/machines/gantry.png', '.png', '.jpg'].map(end => expect.stringMatching(`${end}$`)))

  await selectAction(page, '删除')
  await expect(page.getByText(`真的要删除 [ 南跨起重机-${device.code} ]吗?`)).toBeVisible()
  await page.getByText('删除', { exact: true }).last().click()
  await expect(top(page).getByText('设备档案')).toBeVisible()
  await expect(top(page).getByText('南跨起重机')).toHaveCount(0)
})

test('opens the device of a scanned QR code, and explains why other codes are rejected', async ({ signedIn: page, backend }) => {
  const scan = async (text: string) => {
    page.once('dialog', dialog => dialog.accept(text))
    await top(page).getByLabel('扫码').click()
  }
  await tap(page, '设备档案')
  await expect(top(page).getByText('共 30 条数据')).toBeVisible()
  for (const [text, message] of [
    ['https://elsewhere.test/#/d?qr_id=D1004', '二维码错误'],
    ['https://qr.example.test/#/s?qr_id=S1', '这是一个产品二维码，无法查询设备。'],
    ['https://qr.example.test/#/d?qr_id=D2000', '当前二维码不属于你的企业'],
    ['https://qr.example.test/#/d?qr_id=D1035', '当前二维码未绑定设备'],
  ]) {
    await scan(text)
    await expect(page.getByText(message)).toBeVisible()
  }

  backend.next('/device/detail', { status: 500 })
  await scan('https://qr.example.test/#/d?qr_id=D1004')
  await top(page).getByText('重试').click()
  await expect(top(page).getByText(backend.store.device.find(({ id }) => id === 5)!.name).first()).toBeVisible()
})

test('saves a new device once, keeps the values after a rejection, and replaces the form with the detail page', async ({ signedIn: page, backend }) => {
  await tap(page, '设备档案')
  await expect(top(page).getByText('共 30 条数据')).toBeVisible()
  await top(page).getByLabel('新增').click()
  const selectOptions = async (label: string, ...options: string[]) => {
    await field(page, label).getByText('请选择').click()
    for (const option of options)
      await sheet(page).getByText(option, { exact: true }).click()
  }
  await field(page, '设备名称').locator('input').fill('激光打标机')
  await selectOptions('设备状态', '运行中')
  await selectOptions('设备类别', '金加工设备', '车床')
  const selectResponsibleUser = async () => {
    await field(page, '负责人').getByText('请选择').click()
    await top(page).getByText('陈立峰').click()
    await expect(field(page, '负责人').getByText('陈立峰')).toBeVisible()
  }
  await selectResponsibleUser()
  // Selecting another team clears the responsible user.
  await field(page, '团队').getByText('销售一组').click()
  await chooseOnWheel(page, '华东服务组')
  await selectResponsibleUser()

  // The enterprise has added a field in the meantime.
  const { field: fields } = backend.store
  fields.push({ ...fields.find(({ label }) => label === '额定功率 kW')!, id: 901, name: 'e___901', label: '资产原值', must_fill: 1 })
  backend.next('/device/add', { envelope: { success: false, msg: '缺少资产原值' } })
  await top(page).getByText('保存').click()
  await expect(page.getByText('缺少资产原值')).toBeVisible()
  await field(page, '资产原值').locator('input').fill('80000')
  await expect(field(page, '设备名称').locator('input')).toHaveValue('激光打标机')

  const deviceCount = backend.store.device.length
  await top(page).getByText('保存').click()
  await expect(page).toHaveURL(/device\/Detail/)
  await expect(top(page).getByText('激光打标机')).toBeVisible()
  expect(backend.store.device).toHaveLength(deviceCount + 1)
  expect(backend.store.device.at(-1)).toMatchObject({ device_status_id: 1, category_id: 11, resp_user_id: 1 })
  backend.next('/device/list', { cut: true })
  await page.goBack()
  await expect(page.getByText('请求失败')).toBeVisible()
  await top(page).getByLabel('新增').click()
  await expect(field(page, '设备名称')).toBeVisible()
  await page.goBack()
  await expect(top(page).getByText('共 31 条数据')).toBeVisible()
})

test('users who manage their team\'s devices can only select the responsible user of a new device when its team is known', async ({ signedIn: page, backend }) => {
  const { store: { user: [user], team } } = backend
  user.data_fun = grant(2)
  // The home page loads the shortcuts after the permissions.
  const waitForPermissions = () => expect.poll(() => backend.calls.map(({ path }) => path)).toContain('/my_menu/get_info')
  await waitForPermissions()
  backend.calls.length = 0
  await page.reload()
  await waitForPermissions()
  const otherTeam = team.find(({ id }) => !user.team_ids.includes(id))!
  backend.hold('/dropdown/device_resp_team', { envelope: { success: true, data: [otherTeam] } })
  await open(page, '/packagePlanDevice/device/Edit')
  await field(page, '负责人').getByText('请选择').click()
  await expect(page.getByText('请先选择团队')).toBeVisible()
  backend.release()
  await expect(field(page, '团队')).toContainText(otherTeam.name)
  await field(page, '负责人').getByText('请选择').click()
  await expect.poll(() => backend.calls.at(-1)!.params.team_id).toBe(otherTeam.id)
})
