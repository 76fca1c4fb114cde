import { Buffer } from 'node:buffer'
import type { Page } from '@playwright/test'
import { timeHoursAgo } from '../../backend/core/time'
import { button, expect, field, open, selectFiles, selectOption, signIn, test, top } from '../fixtures'

const photo = Buffer.from('iVBORw0KGgoAAAANSUhEUgAAACgAAAAoCAIAAAADnC86AAAAMElEQVR42u3NQQkAAAgEsOtkJzvZ1hKCn8H+S02/iFgsFovFYrFYLBaLxWKxWHxnARGmeOpqRfHDAAAAAElFTkSuQmCC', 'base64')

/** Returns the stored drafts of spot checks as JSON. */
const getDrafts = (page: Page) => page.evaluate(() => localStorage.getItem('temporaryStoragePoint') ?? '')

/** Scans the QR code of a device. In the browser, the user types the text of the code into a dialog. */
async function scan(page: Page, qrId: string) {
  page.removeAllListeners('dialog')
  page.on('dialog', dialog => dialog.accept(`https://qr.example.test/#/d?i=${qrId}`))
  await top(page).getByText('维保/点检', { exact: true }).click()
  await expect(top(page).getByText('扫码结果')).toBeVisible()
}

async function takePhoto(page: Page, label: string) {
  await field(page, label).getByText('添加附件').click()
  const openCamera = () => top(page).getByText('拍照', { exact: true }).locator('visible=true').click()
  await selectFiles(openCamera, page, { name: '现场.png', mimeType: 'image/png', buffer: photo })
}

function scrollTo(page: Page, y: number) {
  return top(page).locator('.edit-fields .uni-scroll-view').last().evaluate((area, y) => { area.scrollTop = y }, y)
}

test('keeps the draft of an offline spot check for its author, and submits it once with its photos', async ({ signedIn: page, backend, address, context }) => {
  test.slow()
  const openSpotCheck = async () => {
    await scan(page, 'D1000')
    await button(page, '点检任务').click()
    await expect(field(page, '运行电流')).toBeVisible()
  }
  const { point_inspection_record: records, file: files } = backend.store
  const recordCount = records.length
  // Otherwise the home page would ask some users to follow the WeChat account.
  backend.store.user.forEach((user) => { user.has_subscribe = true })

  await openSpotCheck()
  // Opens the file chooser once while online, because the browser loads this part of the app on demand.
  await field(page, '现场照片').getByText('添加附件').click()
  await expect(top(page).getByText('拍照', { exact: true }).locator('visible=true')).toBeVisible()
  await page.goBack()
  await context.setOffline(true)
  await field(page, '运行电流').locator('input').fill('25')
  await expect(top(page).getByRole('switch').nth(1)).toHaveAttribute('aria-checked', 'false')
  const waitingPhotos = field(page, '现场照片').getByText('待上传')
  for (const count of [1, 2]) {
    await takePhoto(page, '现场照片')
    await expect(waitingPhotos).toHaveCount(count)
  }
  await button(page, '暂存').click()
  await expect(page.getByText('暂存成功')).toBeVisible()
  await context.setOffline(false)

  const signInAs = async (account: Parameters<typeof signIn>[1]) => {
    await page.evaluate(() => localStorage.removeItem('token'))
    await page.goto(`${address}/#/pages/Login`)
    await page.reload()
    await signIn(page, account)
    await expect(top(page).getByText('维保/点检', { exact: true })).toBeVisible()
  }
  await signInAs(backend.accountOf('罗永强'))
  await openSpotCheck()
  await expect(field(page, '运行电流').locator('input')).toHaveValue('')
  await signInAs(backend.account)
  await openSpotCheck()
  await expect(field(page, '运行电流').locator('input')).toHaveValue('25')
  await expect(top(page).getByRole('switch').nth(1)).toHaveAttribute('aria-checked', 'false')

  await button(page, '提交点检检查单').click()
  await expect(page.getByText('请选择外观与安全防护')).toBeVisible()
  await selectOption(field(page, '外观与安全防护'), '完好')
  backend.next('/upload/file', { envelope: { success: false, msg: '文件名含有敏感词' } })
  await button(page, '提交点检检查单').click()
  await expect(page.getByText('文件名含有敏感词')).toBeVisible()
  await expect(waitingPhotos).toHaveCount(1)
  // The draft contains the uploaded photo, so that it isn't uploaded again.
  expect(await getDrafts(page)).toContain(files[0].path)
  backend.next('/point_inspection_record/add', { status: 502 })
  await button(page, '提交点检检查单').click()
  await expect(page.getByText(/错误代码：502/)).toBeVisible()
  await expect(waitingPhotos).toHaveCount(0)
  expect(records).toHaveLength(recordCount)
  expect(await getDrafts(page)).toContain(files[1].path)

  backend.next('/point_inspection_record/add', { delay: 1500 })
  await button(page, '提交点检检查单').dblclick()
  await expect(top(page).getByText('点检记录')).toBeVisible()
  await expect(top(page).getByText('25', { exact: true })).toBeVisible()
  expect(records).toHaveLength(recordCount + 1)
  expect(files).toHaveLength(2)
  for (const { path } of files)
    expect(JSON.stringify(records[recordCount].fieldValueList)).toContain(path)
  expect(await getDrafts(page)).not.toContain('INSPECTION')

  await top(page).getByLabel('返回').click()
  await expect(top(page).getByText('扫码结果')).toBeVisible()
  await expect(top(page).getByText(records[recordCount].created_at!)).toBeVisible()
})

test('restores a long check sheet completely from its draft, and records the spare parts', async ({ signedIn: page, backend }) => {
  const { inspection_record: records } = backend.store
  const recordCount = records.length

  await open(page, '/packagePlanDevice/inspectionTask/List')
  await top(page).getByText('机床季度保养').click()
  const deviceCard = top(page).locator('.card', { hasText: '1 号数控车床' })
  await expect(deviceCard).toContainText('未执行')
  await deviceCard.click()
  await field(page, '主轴温度').locator('input').fill('80')
  await expect(top(page).getByText('异常', { exact: true })).toHaveCount(1)
  await expect(top(page).getByRole('switch')).toHaveCount(10)
  await scrollTo(page, 1300)
  await expect(top(page).getByRole('switch')).toHaveCount(25)
  await field(page, '水平复测').locator('textarea').fill('前后 0.02，左右 0.01')
  await selectOption(field(page, '导轨润滑'), '偏少')
  backend.next('/upload/file', { status: 502 })
  await takePhoto(page, '油标照片')
  await expect(field(page, '油标照片').getByText('待上传')).toBeVisible()
  // The next page loads slowly, and the user goes back before it has opened.
  await page.route('**/assets/*.js', route => setTimeout(() => route.continue(), 1000), { times: 1 })
  await button(page, '选择').click()
  await expect(page).toHaveURL(/Selector/)
  await page.goBack()
  await expect(button(page, '选择')).toBeVisible()
  await button(page, '选择').click()
  await top(page).getByText('切割喷嘴').first().click()
  await button(page, '确定(1)').click()
  await top(page).getByLabel('增加').click()
  await button(page, '暂存').click()
  await expect(page.getByText('暂存成功')).toBeVisible()

  // If the user saves the draft again without scrolling, it keeps all values, except an option that has been removed in
  // the meantime.
  backend.store.field.find(({ label }) => label === '导轨润滑')!.field_options!.splice(1, 1)
  for (let attempt = 0; attempt < 2; attempt++) {
    await page.goBack()
    await deviceCard.click()
    if (!attempt) {
      await expect(page.getByText('检查项已更新，请重新填写：导轨润滑')).toBeVisible()
      await button(page, '确认').click()
    }
    await expect(field(page, '水平复测').locator('textarea')).toHaveValue('前后 0.02，左右 0.01')
    await expect(field(page, '主轴温度').locator('input')).toHaveValue('80')
    await expect(top(page).locator('.part-line input')).toHaveValue('2')
    await button(page, '暂存').click()
    await expect(page.getByText('暂存成功')).toBeVisible()
  }

  await button(page, '提交').click()
  await expect(page.getByText('请选择导轨润滑')).toBeVisible()
  await selectOption(field(page, '导轨润滑'), '充足')
  await field(page, '主轴径向跳动').locator('input').fill('0.015')
  backend.next('/inspection_record/add', { delay: 1500 })
  await button(page, '提交').dblclick()
  await expect(top(page).getByText('维保记录')).toBeVisible()
  await expect(top(page).getByText('80', { exact: true })).toBeVisible()
  expect(records).toHaveLength(recordCount + 1)
  expect(records[recordCount]).toMatchObject({ device_id: 1, goods_record: [{ number: 2 }] })
  expect(JSON.stringify(records[recordCount].fieldValueList)).toContain(backend.store.file[0].path)
  expect(records[recordCount].fieldValueList).toMatchObject([
    { the_value: '80', is_exception: 1 },
    { the_value: '0.015', is_exception: 1 },
    ...records[recordCount].fieldValueList.slice(2),
  ])
  await top(page).getByLabel('展开').click()
  await expect(top(page).getByText('使用数量:2')).toBeVisible()

  await top(page).getByLabel('返回').click()
  await expect(deviceCard).toContainText('已执行')
  await deviceCard.click()
  await top(page).getByLabel('更多').click()
  await button(page, '维保记录').click()
  await expect(top(page).getByText('80', { exact: true })).toBeVisible()
  await page.reload()
  await expect(top(page).getByText('80', { exact: true })).toBeVisible()
})

test('keeps values if the enterprise changes the items before a rejected submission, and reports lost ones', async ({ signedIn: page, backend }) => {
  const { field: fields, inspection_record: records } = backend.store
  const findItem = (label: string) => fields.find(item => item.label === label)!
  await open(page, '/packagePlanDevice/inspectionTask/List')
  await top(page).getByText('机床季度保养').click()
  await top(page).locator('.card', { hasText: '1 号数控车床' }).click()
  await field(page, '主轴温度').locator('input').fill('60')
  await selectOption(field(page, '导轨润滑'), '充足')
  await field(page, '报警记录').getByText('请选择').click()
  await top(page).getByText('过载', { exact: true }).click()
  await button(page, '确认').click()
  await field(page, '冷却液浓度').locator('input').fill('7')
  await field(page, '异响').locator('input').fill('轻微')
  await top(page).getByRole('switch').nth(6).click()
  await selectOption(field(page, '防护门与联锁'), '失灵')
  await field(page, '气源压力').locator('input').fill('0.6')

  // These items move the others to pages that the user hasn't seen yet.
  fields.unshift(...Array.from(
    { length: 30 },
    (_, index) => ({ ...findItem('照明与指示灯'), id: 9001 + index, name: `e___${9001 + index}`, label: `新检查项 ${index}` }),
  ))
  findItem('报警记录').field_options!.splice(1, 1, { the_key: 9, the_value: '过载报警' })
  findItem('冷却液浓度 %').type = 'date'
  findItem('异响').type = 'multi_text_ipt'
  findItem('防护门与联锁').type = 'multi_selector'
  backend.next('/inspection_record/add', { envelope: { success: false, msg: '请核对检查项' } })
  await button(page, '提交').click()
  await expect(page.getByText('检查项已更新，请重新填写：报警记录、冷却液浓度 %、防护门与联锁')).toBeVisible()
  await button(page, '确认').click()
  await expect(field(page, '异响').locator('textarea')).toHaveValue('轻微')
  await button(page, '提交').click()
  await expect(top(page).getByText('维保记录')).toBeVisible()
  const getValue = (label: string) => records.at(-1)!.fieldValueList.find(({ field_name }) => field_name === findItem(label).name)
  expect(['主轴温度 ℃', '导轨润滑', '气源压力 MPa', '异响'].map(getValue))
    .toMatchObject([{ the_value: '60' }, { the_value: '充足' }, { the_value: '0.6' }, { the_value: '轻微', is_exception: 1 }])
})

test('submits only the items that were rendered at the tap, even if more appear during an upload', async ({ signedIn: page, backend }) => {
  const { field: fields } = backend.store
  const [photoItem] = fields.splice(fields.findIndex(({ label }) => label === '油标照片'), 1)
  fields.unshift(photoItem)
  fields.find(({ label }) => label === '导轨润滑')!.must_fill = 2
  await open(page, '/packagePlanDevice/inspectionTask/List')
  await top(page).getByText('机床季度保养').click()
  await top(page).locator('.card', { hasText: '1 号数控车床' }).click()
  backend.next('/upload/file', { status: 502 })
  await takePhoto(page, '油标照片')
  await expect(field(page, '油标照片').getByText('待上传')).toBeVisible()
  await field(page, '主轴温度').locator('input').fill('60')
  const results = top(page).getByRole('switch')
  const renderedCount = await results.count()
  backend.hold('/upload/file')
  await button(page, '提交').click()
  await scrollTo(page, 1900)
  await expect(results).not.toHaveCount(renderedCount)
  backend.release()
  await expect(top(page).getByText('维保记录')).toBeVisible()
  const { params } = backend.calls.find(({ path }) => path === '/inspection_record/add')!
  expect(Object.keys(params).filter(name => name.startsWith('i___'))).toHaveLength(renderedCount)
})

test('reports a fault of a scanned device, and offers its open maintenance tasks if it has no spot-check plan', async ({ signedIn: page, backend }) => {
  const device = backend.store.device.find(({ id }) => id === 9)!
  await scan(page, 'D1008')
  await button(page, '快速报修').click()
  await expect(top(page).getByText('新建维修工单')).toBeVisible()
  await expect(top(page).getByText(device.name)).toBeVisible()
  // In the meantime, a colleague changes the status of the device. The user has no permission to list all devices.
  device.device_status_id = 3
  backend.next('/device/list', { envelope: { success: false, msg: '您没有此操作的权限' } })
  await top(page).locator('textarea').first().fill('制动器打滑')
  await button(page, '暂不派单').click()
  await button(page, '保存').click()
  await expect(top(page).getByText('维修工单详情')).toBeVisible()
  expect(device.device_status_id).toBe(3)
  await top(page).getByLabel('返回').click()
  await expect(top(page).getByText('扫码结果')).toBeVisible()
  await button(page, '点检任务').click()
  await expect(top(page).getByText(/这个设备没有需要现在执行的点检任务/)).toBeVisible()
  const offeredTasks = top(page).getByText('起重设备安全检查')
  const count = await offeredTasks.count()
  await offeredTasks.first().click()
  await selectOption(field(page, '制动器'), '打滑')
  await field(page, '钢丝绳断丝数').locator('input').fill('2')
  await button(page, '提交').click()
  await expect(top(page).getByText('维保记录')).toBeVisible()
  await expect(top(page).getByText('异常', { exact: true })).toHaveCount(1)
  expect(backend.store.inspection_record.at(-1)).toMatchObject({ device_id: 9, goods_record: [] })
  await top(page).getByLabel('返回').click()
  await expect(offeredTasks).toHaveCount(count - 1)
})

test('saves a draft even if a photo was rejected, and reports if the photo can\'t be stored', async ({ signedIn: page, address, backend }) => {
  await scan(page, 'D1000')
  await button(page, '点检任务').click()
  await field(page, '运行电流').locator('input').fill('25')
  backend.next('/upload/file', { envelope: { success: false, msg: '文件名含有敏感词' } })
  await takePhoto(page, '现场照片')
  await expect(field(page, '现场照片').getByText('上传失败', { exact: true })).toBeVisible()
  // Closes the file chooser, which stays open after a failed upload.
  await page.mouse.click(180, 60)
  const cdpSession = await page.context().newCDPSession(page)
  await cdpSession.send('Storage.overrideQuotaForOrigin', { origin: address, quotaSize: 1 })
  await button(page, '暂存').click()
  await expect(page.getByText('有文件未能存到本机，请勿离开此页')).toBeVisible()
  await cdpSession.send('Storage.overrideQuotaForOrigin', { origin: address })
  await button(page, '暂存').click()
  await expect(page.getByText('暂存成功')).toBeVisible()
  await expect(field(page, '现场照片').getByText('待上传')).toBeVisible()
})

test('scrolls to a missing value, and records a check sheet only once if the response is lost and the app restarts', async ({ signedIn: page, address, backend }) => {
  const { inspection_record: records } = backend.store
  const recordCount = records.length
  // This field is only rendered after the user has scrolled down.
  backend.store.field.find(({ label }) => label === '水平复测')!.must_fill = 1
  const deviceCard = top(page).locator('.card', { hasText: '1 号数控车床' })
  const openSheet = async () => {
    await open(page, '/packagePlanDevice/inspectionTask/List')
    await top(page).getByText('机床季度保养').click()
    await deviceCard.click()
  }
  backend.next('/goods_stock/inspection_plan_goods_bom_selector', { status: 500 }, 2)
  await openSheet()
  await button(page, '选择').click()
  await expect(top(page).getByText('暂无数据')).toBeVisible()
  await top(page).locator('input').first().fill('切割喷嘴')
  await page.keyboard.press('Enter')
  await top(page).getByText('切割喷嘴').first().click()
  await button(page, '确定(1)').click()
  await field(page, '主轴温度').locator('input').fill('61')
  await selectOption(field(page, '导轨润滑'), '充足')
  await button(page, '提交').click()
  await expect(page.getByText('请填写水平复测')).toBeVisible()
  await expect(field(page, '水平复测')).toBeInViewport()
  await field(page, '水平复测').locator('textarea').fill('前后 0.02')
  backend.next('/inspection_record/add', { isDone: true, cut: true })
  await button(page, '提交').click()
  await expect(page.getByText('请求失败')).toBeVisible()
  expect(records).toHaveLength(recordCount + 1)
  await button(page, '暂存').click()
  await expect(page.getByText('暂存成功')).toBeVisible()
  // The list shows that the sheet was recorded, so that the user doesn't fill it in again.
  await page.goBack()
  await expect(deviceCard).toContainText('已执行')

  await page.goto(`${address}/#/pages/Index`)
  await page.reload()
  await openSheet()
  await page.getByText('继续填写', { exact: true }).click()
  await expect(field(page, '主轴温度').locator('input')).toHaveValue('61')
  await button(page, '提交').click()
  await expect(page.getByText(`您已于 ${records[recordCount].created_at!.slice(0, 16)} 提交过检查单，要再提交一份吗?`)).toBeVisible()
  await page.getByText('不用', { exact: true }).click()
  await expect(field(page, '主轴温度').locator('input')).toHaveValue('61')
  expect(records).toHaveLength(recordCount + 1)
})

test('keeps no draft of a rejected check sheet, and asks whether to continue a submitted one or to start the next one', async ({ signedIn: page, address, backend }) => {
  const { point_inspection_record: records, field: fields } = backend.store
  const recordCount = records.length
  const amperageInput = () => field(page, '运行电流').locator('input')
  const submit = () => button(page, '提交点检检查单').click()
  const decide = (choice: string) => page.getByText(choice, { exact: true }).click()
  const reopen = async () => {
    await page.goto(`${address}/#/pages/Index`)
    await page.reload()
    await scan(page, 'D1000')
    await button(page, '点检任务').click()
  }

  await scan(page, 'D1000')
  await button(page, '点检任务').click()
  await selectOption(field(page, '外观与安全防护'), '完好')
  await amperageInput().fill('15')
  // The enterprise adds a field in the meantime.
  const item = fields.find(({ label }) => label === '运行电流 A')!
  fields.push({ ...item, id: 903, name: 'e___903', label: '班组', type: 'text_ipt', must_fill: 2 })
  backend.next('/point_inspection_record/add', { envelope: { success: false, msg: '点检计划已停用' } })
  await submit()
  await expect(page.getByText('点检计划已停用')).toBeVisible()
  await expect(field(page, '班组')).toBeVisible()
  await expect(amperageInput()).toHaveValue('15')

  await expect.poll(() => getDrafts(page)).not.toContain('INSPECTION')
  // The request gets lost.
  backend.next('/point_inspection_record/add', { cut: true })
  await submit()
  await expect(page.getByText('请求失败')).toBeVisible()
  await reopen()
  await expect(page.getByText('未查到上次提交的检查单，要填写新的吗?')).toBeVisible()
  await decide('继续填写')
  await expect(amperageInput()).toHaveValue('15')
  // The backend records the sheet, but the app doesn't receive the response.
  await page.route('**/point_inspection_record/add', route => void route.fetch())
  await submit()
  await expect.poll(() => records.length).toBe(recordCount + 1)
  // With a poor connection, the app can't check whether the sheet was submitted. Back navigation closes the question
  // without a decision.
  backend.hold('/point_inspection_record/list')
  await reopen()
  await expect(page.getByText('检查单可能已经提交，要填写新的吗?')).toBeVisible()
  await page.goBack()
  backend.release()
  await expect(amperageInput()).toHaveValue('15')

  // The next check starts without old values. They stay on the phone until the new sheet is stored.
  await page.unrouteAll()
  const fillInNewSheet = async () => {
    await reopen()
    await expect(page.getByText('提交过检查单，要填写新的吗?')).toBeVisible()
    await decide('填写新的')
    await expect(amperageInput()).toHaveValue('')
    await selectOption(field(page, '外观与安全防护'), '完好')
    await amperageInput().fill('15')
  }
  await fillInNewSheet()
  backend.next('/point_inspection_record/add', { envelope: { success: false, msg: '点检计划已停用' } })
  await submit()
  await expect(page.getByText('点检计划已停用')).toBeVisible()
  // The new sheet is recorded although its values are the same.
  await fillInNewSheet()
  backend.next('/point_inspection_record/add', { isDone: true, cut: true })
  await submit()
  await expect(page.getByText('请求失败')).toBeVisible()
  expect(records).toHaveLength(recordCount + 2)

  const question = page.getByText('要再提交一份吗')
  await submit()
  await expect(question).toBeVisible()
  await page.goBack()
  await expect(question).toBeHidden()
  await expect(amperageInput()).toHaveValue('15')
  expect(records).toHaveLength(recordCount + 2)
  await submit()
  await decide('再提交一份')
  await expect(top(page).getByText('点检记录')).toBeVisible()
  expect(records).toHaveLength(recordCount + 3)
  await top(page).getByLabel('返回').click()
  await button(page, '点检任务').click()
  await expect(amperageInput()).toHaveValue('')
})

test('keeps the items during a submission, and closes the submitted sheet if the user returns to it', async ({ signedIn: page, backend }) => {
  await scan(page, 'D1000')
  await button(page, '点检任务').click()
  await selectOption(field(page, '外观与安全防护'), '完好')
  await field(page, '运行电流').locator('input').fill('15')
  // After a rejection, the form loads its items again. They arrive during the second attempt.
  let sendItems!: () => void
  backend.next('/field/list', { until: new Promise<void>((resolve) => { sendItems = resolve }) })
  backend.next('/point_inspection_record/add', { envelope: { success: false, msg: '点检计划已停用' } })
  await button(page, '提交点检检查单').click()
  await expect(page.getByText('点检计划已停用')).toBeVisible()
  const { field: fields } = backend.store
  fields.push({
    ...fields.find(({ label }) => label === '运行电流 A')!,
    id: 903,
    name: 'e___903',
    label: '班组',
    type: 'text_ipt',
    must_fill: 2,
  })
  backend.hold('/point_inspection_record/add')
  await button(page, '提交点检检查单').click()
  const itemsLoaded = page.waitForResponse('**/field/list')
  sendItems()
  await itemsLoaded
  await page.waitForTimeout(300)
  await expect(field(page, '班组')).toBeHidden()

  backend.release()
  await expect(top(page).getByText('点检记录')).toBeVisible()
  await page.goBack()
  await expect(top(page).getByText('扫码结果')).toBeVisible()
})

test('adds the position to an offline photo, even if the draft is saved before the position is known', async ({ signedIn: page, backend, context }) => {
  backend.next('/enterprise/get_tencent_map_key', { cut: true })
  await page.reload()
  await page.getByText('确认', { exact: true }).click()
  await scan(page, 'D1000')
  await button(page, '点检任务').click()
  await field(page, '现场照片').getByText('添加附件').click()
  await page.goBack()
  await page.evaluate(() => {
    navigator.geolocation.getCurrentPosition = found =>
      Object.assign(window, { find: () => found({ coords: { latitude: 31, longitude: 120 } } as GeolocationPosition) })
  })
  await context.setOffline(true)
  await takePhoto(page, '现场照片')
  await button(page, '暂存').click()
  await expect(page.getByText('暂存成功')).toBeVisible()
  await page.evaluate(() => (window as any).find())
  await expect.poll(() => getDrafts(page)).toContain('latitude')
})

// Time zones west and east of China. The backend sends times in China's time zone.
for (const timezoneId of ['America/Los_Angeles', 'Australia/Sydney']) {
  test.describe(timezoneId, () => {
    test.use({ timezoneId })

    test('after a lost response, only asks whether to submit another check sheet if the user has one since then', async ({ signedIn: page, backend }) => {
      const { point_inspection_record: records } = backend.store
      const recordCount = records.length
      const storedValues = () => records
        .slice(recordCount)
        .map(({ fieldValueList }) => fieldValueList.find(({ field_name }) => field_name === amperageField.name)!.the_value)
      const amperageField = backend.store.field.find(({ label }) => label === '运行电流 A')!
      const fillIn = async (value: string) => {
        await button(page, '点检任务').click()
        await selectOption(field(page, '外观与安全防护'), '完好')
        await field(page, '运行电流').locator('input').fill(value)
      }
      /** The response is lost, and the backend only records the sheet if `isDone` is set. */
      const submitOffline = async (isDone: boolean, choice?: string) => {
        backend.next('/point_inspection_record/add', { cut: true, isDone })
        await button(page, '提交点检检查单').click()
        if (choice)
          await page.getByText(choice, { exact: true }).click()
        await expect(page.getByText('请求失败')).toBeVisible()
        await expect(page.getByText('请求失败')).toBeHidden()
      }

      await scan(page, 'D1000')
      await fillIn('15')
      await submitOffline(true)
      // The first attempt doesn't load the existing records. Only an attempt after a lost response does.
      expect(backend.calls.map(({ path }) => path)).not.toContain('/point_inspection_record/list')
      await field(page, '运行电流').locator('input').fill('19')
      await submitOffline(false, '再提交一份')
      // The user has already decided about the first record.
      await button(page, '提交点检检查单').click()
      await expect(top(page).getByText('点检记录')).toBeVisible()
      expect(storedValues()).toEqual(['15', '19'])

      // The next shift, two hours later, records the same value.
      records.slice(recordCount).forEach((record) => { record.created_at = timeHoursAgo(2) })
      await top(page).getByLabel('返回').click()
      await fillIn('19')
      await submitOffline(false)
      await submitOffline(true)
      expect(storedValues()).toEqual(['15', '19', '19'])
      await button(page, '提交点检检查单').click()
      await page.getByText('不用', { exact: true }).click()
      await expect(field(page, '运行电流').locator('input')).toHaveValue('19')
      expect(storedValues()).toEqual(['15', '19', '19'])
    })
  })
}
