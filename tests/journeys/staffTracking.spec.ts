import type { Page } from '@playwright/test'
import dayjs from 'dayjs'
import { settingsOf } from '../../backend/records/enterprise'
import { chooseOnWheel, expect, field, open, sheet, test, top } from '../fixtures'

const text = (page: Page, content: string | RegExp) => top(page).getByText(content).filter({ visible: true }).first()
const markers = (page: Page, icon: string) => top(page).locator(`.browser-map img[src*="${icon}"]`)

/** Selects the day one year before the selected day, and returns it. */
async function selectPreviousYear(page: Page, selectedDay: dayjs.Dayjs) {
  await text(page, /^\d+年\d+月\d+日（/).click()
  await chooseOnWheel(page, `${selectedDay.year() - 1}年`)
  return selectedDay.subtract(1, 'year')
}

test('selects the users whose position is tracked, and shows the route of a user on a selected day', async ({ signedIn: page, backend }) => {
  const settings = settingsOf(backend.store, 1)
  settings.new_work_order = { supervision_user_ids: '', need_sign: 1, close_after: null }
  await open(page, '/packageSetting/user/personnelTrajectory')
  await expect(text(page, '暂无数据')).toBeVisible()
  await top(page).getByLabel('设置跟踪人员').click()
  for (const name of ['孙浩然', '赵志强', '马文涛']) {
    await top(page).locator('input').fill(name)
    await top(page).locator('uni-scroll-view').getByText(name, { exact: true }).click()
  }
  // In the meantime, another user changes a setting in the same group.
  settings.new_work_order.need_sign = 2
  await text(page, '确定(3)').click()
  await expect(top(page).getByText('今日里程')).toHaveCount(3)
  expect(settings.new_work_order).toEqual({ supervision_user_ids: '7,6,8', need_sign: 2, close_after: null })
  await top(page).locator('input').fill('赵')
  await expect(top(page).getByText('马文涛')).toHaveCount(0)

  const today = dayjs()
  const yesterday = today.subtract(1, 'day').format('YYYY-MM-DD')
  const lastYear = today.subtract(1, 'year')
  // Copy yesterday's positions of 赵志强 to the day one year ago.
  const reports = backend.store.position_report
  reports.push(...reports.filter(({ user_id, time }) => user_id === 6 && time.startsWith(yesterday)).map((report, index) =>
    ({ ...report, id: reports.length + index + 1, time: report.time.replace(yesterday, lastYear.format('YYYY-MM-DD')) })))

  await text(page, '赵志强').click()
  await expect(text(page, today.format('YYYY年MM月DD日'))).toBeVisible()
  await selectPreviousYear(page, today)
  await expect(text(page, lastYear.format('YYYY年MM月DD日'))).toBeVisible()
  await expect(text(page, '最新定位时间')).toContainText(lastYear.format('YYYY-MM-DD'))
  await expect(markers(page, 'move.png')).toHaveCount(1)
  await expect(markers(page, 'end.png')).toHaveCount(1)
  await expect(markers(page, 'remain.png')).toHaveCount(5)
  await text(page, '文本').click()
  await expect(text(page, '该时间区间无轨迹')).toBeVisible()
  await expect(top(page).locator('.browser-map')).toBeHidden()

  // If the route of another day fails to load, the previous route must not appear below the new date.
  backend.next('/user/trail_detail', { status: 500 })
  const twoYearsAgo = await selectPreviousYear(page, lastYear)
  await expect(text(page, twoYearsAgo.format('YYYY年MM月DD日'))).toBeVisible()
  await expect(top(page).getByText('该时间区间无轨迹')).toHaveCount(0)
  await text(page, '重试').click()
  await expect(text(page, '暂无数据')).toBeVisible()
  await text(page, '地图').click()
  await expect(top(page).locator('.browser-map')).toBeVisible()
  await expect(top(page).locator('.browser-map img:not([src*="staticmap"])')).toHaveCount(0)
})

test('reports the position at the start, and every five minutes if the user is tracked', async ({ signedIn: page, backend, context }) => {
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ latitude: 31.3, longitude: 120.7 })
  const getReports = () => backend.calls.filter(({ path }) => path === '/user/upload_location').map(({ params }) => params)
  const report = { location: '120.704318,31.297955', address: expect.stringContaining('苏州') }
  await page.clock.install()
  await page.reload()
  await expect.poll(getReports).toMatchObject([report])
  for (const [trackedIds, lastRequest] of [['2,3', /batch_get_by_module/], ['2,1', /upload_location/]] as const) {
    settingsOf(backend.store, 1).new_work_order = { supervision_user_ids: trackedIds }
    const response = page.waitForResponse(lastRequest)
    await page.clock.fastForward('05:00')
    await response
  }
  expect(getReports()).toMatchObject([report, report])
})

test('reports the position of a tracked user who has first denied access and then allowed it', async ({ signedIn: page, backend, context }) => {
  settingsOf(backend.store, 1).new_work_order = { supervision_user_ids: '1' }
  await context.setGeolocation({ latitude: 31.3, longitude: 120.7 })
  await page.clock.install()
  const denial = page.waitForEvent('console', message => message.text().includes('Failed to determine the position'))
  await page.reload()
  await denial
  await context.grantPermissions(['geolocation'])
  const report = page.waitForResponse(/upload_location/)
  await page.clock.fastForward('05:00')
  await report
})

test('assigns a work order to a user who was found on the staff map', async ({ signedIn: page, backend, context }) => {
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ latitude: 31.3, longitude: 120.7 })
  await open(page, '/packageGallery/Openers')
  await text(page, '为工单选择处理人').click()
  // HTML in names is shown as text.
  await expect(text(page, '苏州 <b>恒力</b> 精密模具')).toBeVisible()
  await top(page).getByLabel('搜索').click()
  await top(page).locator('input').fill('(')
  await expect(text(page, '搜索结果为空')).toBeVisible()
  await top(page).locator('input').fill('海波')
  await top(page).getByText('刘海波', { exact: true }).click()
  await expect(text(page, /^定位时间：\d{4}-\d\d-\d\d \d\d:\d\d$/)).toBeVisible()
  await text(page, '派单给刘海波').click()
  await expect(page.getByText('确定选择[刘海波]为此工单的处理人吗？')).toBeVisible()
  await page.getByText('确定', { exact: true }).last().click()
  await expect(text(page, `${backend.store.user.find(({ real_name }) => real_name === '刘海波')!.id} 刘海波`)).toBeVisible()
})

test('adds and edits rows in a table that the enterprise has defined', async ({ signedIn: page, backend }) => {
  const { dynamic_table } = backend.store
  await open(page, '/packageGallery/Openers')
  await text(page, '新增附加组件').click()
  await text(page, '保存').click()
  await expect(page.getByText('请填写数据后提交')).toBeVisible()
  await field(page, '检测项目').locator('input').fill('导轨间隙')
  await text(page, '保存').click()
  await expect(text(page, '已保存')).toBeVisible()
  expect(dynamic_table.at(-1))
    .toMatchObject({ module_name: 'ATTACH_MODULE_12', busi_id: 3, busi_type: 'single', fieldValueList: [{ the_value: '导轨间隙' }] })

  await text(page, '修改附加组件').click()
  await expect(field(page, '检测结果')).toContainText('合格')
  await field(page, '检测项目').locator('input').fill('主轴温升')
  await text(page, '保存').click()
  await expect(text(page, '已保存')).toBeVisible()
  expect(dynamic_table[0].fieldValueList).toMatchObject([{ the_value: '主轴温升' }, { the_key: '1' }])
})

test('navigates through departments, and only shows disabled users if the filter includes them', async ({ signedIn: page }) => {
  await open(page, '/packageSetting/WorkChatUserList')
  await text(page, '服务部').click()
  await text(page, '备件中心').click()
  await expect(text(page, '共2人')).toBeVisible()
  await text(page, '黄思敏').click()
  await top(page).getByLabel('更多').click()
  await sheet(page).getByText('禁用').click()
  await page.getByText('确定', { exact: true }).last().click()
  await expect(page.getByText('禁用成功')).toBeVisible()
  await page.goBack()
  await expect(text(page, '共1人')).toBeVisible()
  await expect(top(page).getByText('黄思敏')).toHaveCount(0)
  await top(page).getByLabel('筛选').click()
  await sheet(page).getByText('禁用', { exact: true }).click()
  await sheet(page).getByText('确定').click()
  await expect(text(page, '黄思敏')).toBeVisible()
})
