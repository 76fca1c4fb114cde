import type { Page } from '@playwright/test'
import dayjs from 'dayjs'
import { service } from '../../src/enums/service'
import { expect, field, getParams, open, returnToApp, scrollTo, scrollToEnd, selectOption, test, top } from '../fixtures'

const { MAINTENANCE, SINGLE } = service.MAINTENANCE_TYPE

const card = (page: Page, name: string | RegExp) => top(page).locator('.card', { hasText: name })

test('lists the tasks of a day, unfinished tasks and tasks for customers\' products, and restores the last view', async ({ signedIn: page, backend }) => {
  const getLastParams = () => getParams(backend, '/inspection_task/list').at(-1)
  const today = dayjs().format('YYYY-M-D')

  await top(page).getByText('维保任务', { exact: true }).last().click()
  await expect(card(page, '机床日保养')).toHaveCount(2)
  expect(getLastParams()).toMatchObject({ type: MAINTENANCE.v, exec_date_start: today, exec_date_end: today })
  expect(getLastParams()).not.toHaveProperty('status')
  await expect(top(page).getByText('今', { exact: true })).toBeInViewport()

  await top(page).locator('[id^="day-"]').nth(31).click()
  await expect(card(page, '空压机月度保养')).toHaveCount(1)
  expect(getLastParams()).toMatchObject({ exec_date_start: dayjs().add(1, 'day').format('YYYY-M-D') })

  await top(page).getByText('日历视图').click()
  await top(page).getByText('列表视图').click()
  await expect(card(page, '机床季度保养')).toHaveCount(1)
  // Status 2 is "in progress", 3 is "completed".
  expect(getLastParams()).toMatchObject({ status: 2 })
  expect(getLastParams()).not.toHaveProperty('exec_date_start')
  await top(page).getByText('已完成', { exact: true }).first().click()
  await expect.poll(() => getLastParams()?.status).toBe(3)

  await top(page).getByText('设备维保').click()
  await top(page).getByText('客户产品维保').click()
  await expect.poll(() => getLastParams()?.type).toBe(SINGLE.v)

  // When the user opens the list again, it shows the last view, but not the last status.
  await top(page).getByLabel('返回').click()
  await top(page).getByText('维保任务', { exact: true }).last().click()
  await expect(top(page).getByText('客户产品维保')).toBeVisible()
  await expect(top(page).getByText('列表视图')).toBeVisible()
  await expect.poll(getLastParams).toMatchObject({ type: SINGLE.v, status: 2 })
})

test('updates "today" and "this week" if the app stays open, but keeps another selected day', async ({ signedIn: page, backend }) => {
  const tap = (text: string) => top(page).getByText(text, { exact: true }).locator('visible=true').last().click()
  /** Returns the start date of each request to this path, or the page number if the request has no start date. */
  const getDates = (path: string) =>
    getParams(backend, path).map(params => params.exec_date_start ?? params.created_at_start ?? params.pageNo)
  let now = dayjs()
  const today = () => now.format('YYYY-MM-DD')
  const monday = () => now.subtract((now.day() + 6) % 7, 'day').format('YYYY-MM-DD')
  /**
   * Moves the clock forward and returns to the app. The backend rejects requests with this time, but still records them
   * in `calls`.
   */
  async function returnAfterWeeks(weeks = 1) {
    now = now.add(weeks, 'week')
    await page.clock.setFixedTime(now.toDate())
    backend.calls.length = 0
    // While this request is pending, the app wouldn't send it again.
    const response = page.waitForResponse('**/user/info')
    await returnToApp(page)
    await response
  }
  // Hide the date of the responses, because the app would correct its clock with it.
  await page.evaluate(() => { XMLHttpRequest.prototype.getAllResponseHeaders = () => '' })
  // Close the error messages of rejected requests.
  await page.addLocatorHandler(page.getByText('确认', { exact: true }), button => button.click(), { noWaitAfter: true })

  await open(page, '/packageSetting/user/personnelTrajectory')
  await expect(top(page).getByText('今日里程').first()).toBeVisible()
  await open(page, '/packagePlanDevice/deviceOrder/List')
  await tap('本周')
  await open(page, '/packagePlanDevice/inspectionTask/List')
  await expect(top(page).locator('.card').first()).toBeVisible()
  await open(page, '/packageCRM/contract/List')
  await top(page).getByText('创建时间', { exact: true }).first().click()
  await tap('今日')
  const contracts = '/customer_contract/list_by_filter_view'
  await expect.poll(() => getDates(contracts).at(-1)).toBe(today())

  await returnAfterWeeks()
  for (const [path, day] of [
    ['/user/trail_user_list', 1],
    ['/device_order/list', monday()],
    ['/inspection_task/list', now.format('YYYY-M-D')],
    [contracts, today()],
    ['/customer_contract/contract_count_statistics', today()],
  ] as const)
    await expect.poll(() => getDates(path), path).toEqual([day])

  await top(page).getByLabel('筛选').click()
  await tap('本周')
  await tap('确定')
  await expect.poll(() => getDates(contracts).at(-1)).toBe(monday())
  await returnAfterWeeks()
  await expect.poll(() => getDates(contracts)).toEqual([monday()])

  await top(page).getByLabel('返回').click()
  await expect(top(page).locator('#day-30')).toHaveText(/今$/)
  const selectedDay = top(page).locator('[id^="day-"] .bg-main')
  await expect(selectedDay).toBeInViewport()
  await top(page).locator('#day-31').click()
  await expect.poll(() => getDates('/inspection_task/list').at(-1)).toBe(now.add(1, 'day').format('YYYY-M-D'))
  await returnAfterWeeks()
  expect(getDates('/inspection_task/list')).toEqual([])
  await expect(selectedDay).toBeInViewport()
  // Wait until the strip has stopped scrolling.
  await expect(top(page).locator('.day-strip .uni-scroll-view-content')).toHaveCSS('transform', 'none')
  // The strip no longer contains the selected day, so today is selected.
  await returnAfterWeeks(8)
  await expect.poll(() => getDates('/inspection_task/list')).toEqual([now.format('YYYY-M-D')])
  await expect(selectedDay).toBeInViewport()
})

test('a day or tab keeps its position when the user taps it, unless it was partly hidden', async ({ signedIn: page, backend }) => {
  for (const [folder, selector, partlyHiddenSelector, listPath] of [
    ['inspectionTask', '#day-32', '#day-34', '/inspection_task/list'],
    ['deviceOrder', '[id^="tab-"]:nth-child(4)', '[id^="tab-"]:nth-child(5)', '/device_order/list'],
  ]) {
    await open(page, `/packagePlanDevice/${folder}/List`)
    await expect(top(page).locator('.card').first()).toBeVisible()
    const tappedEntry = top(page).locator(selector)
    const callCount = backend.calls.length
    await tappedEntry.click({ trial: true })
    const { x } = (await tappedEntry.boundingBox())!
    await tappedEntry.click()
    await expect.poll(() => backend.calls.slice(callCount).map(({ path }) => path)).toContain(listPath)
    await tappedEntry.click({ trial: true })
    expect((await tappedEntry.boundingBox())!.x).toBeCloseTo(x, -1)

    const hiddenEntry = top(page).locator(partlyHiddenSelector)
    await hiddenEntry.evaluate((entry) => {
      entry.closest('.uni-scroll-view')!.scrollLeft += entry.getBoundingClientRect().left - innerWidth + 20
    })
    const { y } = (await hiddenEntry.boundingBox())!
    // Tap the visible part at the right edge of the screen.
    await page.mouse.click(370, y + 20)
    await expect(hiddenEntry).toBeInViewport({ ratio: 0.99 })
  }

  // If the user has scrolled the tabs, they keep their position when the counts change.
  await page.waitForTimeout(500)
  const tabs = top(page).locator('.tab-strip .uni-scroll-view').last()
  await tabs.dispatchEvent('touchstart', { touches: [], changedTouches: [] })
  await tabs.evaluate(strip => strip.scrollTo(0, 0))
  backend.store.device_order = []
  await returnToApp(page)
  await expect(top(page).getByText('全部(0)')).toBeVisible()
  await page.waitForTimeout(500)
  expect(await tabs.evaluate(strip => strip.scrollLeft)).toBe(0)
})

test('marks a device as done after its check sheet was submitted, and updates the progress of the task', async ({ signedIn: page }) => {
  await open(page, '/packagePlanDevice/inspectionTask/List')
  const task = card(page, '机床日保养').last()
  await expect(task).toContainText('设备数 1/3')
  await task.click()
  await expect(top(page).getByText('共 3 条数据')).toBeVisible()
  await expect(top(page).getByText('已执行')).toHaveCount(1)

  await card(page, '1 号数控车床').click()
  await selectOption(field(page, '床身清洁'))
  await top(page).getByText('提交', { exact: true }).last().click()
  await expect(top(page).getByText('维保记录')).toBeVisible()

  await top(page).getByLabel('返回').click()
  await expect(top(page).getByText('已执行')).toHaveCount(2)
  await top(page).getByLabel('返回').click()
  await expect(task).toContainText('设备数 2/3')
})

test('shows the devices, the calendar and the records of a maintenance plan', async ({ signedIn: page, backend }) => {
  const { inspection_plan: plans, inspection_task: tasks } = backend.store
  const plan = plans.find(({ name }) => name === '机床日保养')!
  const todaysTask = tasks.find(({ plan_id, exec_date }) => plan_id === plan.id && exec_date === dayjs().format('YYYY-MM-DD'))!
  tasks.push(...Array.from({ length: 10 }, (_, index) => ({ ...todaysTask, id: 9000 + index })))
  // The settings arrive while the plans are loading. The plans must still be requested only once.
  backend.next('/enterprise_config/get_by_module', { delay: 700 }, 2)
  backend.next('/inspection_plan/list', { delay: 1000 })
  await top(page).getByText('维保计划', { exact: true }).last().click()
  await card(page, '机床日保养').click()
  await expect(top(page).getByText('16:30~17:30')).toBeVisible()
  expect(backend.calls.filter(({ path }) => path === '/inspection_plan/list')).toHaveLength(1)

  await top(page).getByText('维保设备', { exact: true }).first().click()
  await top(page).getByText('维保内容(3)').first().click()
  await expect(top(page).getByText('润滑油液位 %')).toBeVisible()

  await top(page).getByText('维保月历').click()
  await expect(top(page).getByText('任务状态')).toHaveCount(12)
  await expect(top(page).locator('.calendar-mark').first()).toBeVisible()
  await top(page).getByLabel('下个月').click()
  await top(page).getByLabel('下个月').click()
  await top(page).getByText('15', { exact: true }).click()
  await expect(top(page).getByText('该维保计划当天没有可执行的任务')).toBeVisible()
  const displayedMonth = dayjs().add(2, 'month')
  expect(backend.calls.filter(({ path }) => path === '/inspection_plan/calendar').map(({ params }) => params.month))
    .toContain(displayedMonth.format('YYYY-M'))

  await top(page).getByText('维保记录').click()
  await expect(top(page).getByText(/\[徐建华\]于/).first()).toBeVisible()
  await expect(top(page).getByText('检查项', { exact: true }).first()).toBeVisible()
  // All records arrive in one response, but are only rendered while the user scrolls.
  const records = top(page).getByText(/\[徐建华\]于/)
  await expect(records).toHaveCount(10)
  await top(page).getByLabel('展开').first().click()
  await scrollToEnd(page)
  expect(backend.calls.filter(({ path }) => path === '/inspection_record/mini_plan_tab_list')).toHaveLength(1)
  // A record that the user has expanded is still expanded after it was scrolled out of view.
  await scrollTo(page, 0)
  await expect(top(page).getByLabel('收起')).toBeVisible()
})

test('creates only one repair order from a maintenance record with abnormal values', async ({ signedIn: page, backend }) => {
  await top(page).getByText('维保记录', { exact: true }).last().click()
  const abnormalRecords = top(page).locator('.card', { has: page.getByText('转维修工单处理') })
  await expect(abnormalRecords.first()).toBeVisible()
  const previousCount = await abnormalRecords.count()
  const record = backend.store.inspection_record.findLast(({ type, fieldValueList }) =>
    type === MAINTENANCE.v && fieldValueList!.some(({ is_exception }) => is_exception === 1))!
  await abnormalRecords.first().getByText('转维修工单处理').click()
  await expect(top(page).getByText('新建维修工单')).toBeVisible()
  await expect(top(page).getByText(backend.store.device.find(({ id }) => id === record.device_id)!.name)).toBeVisible()
  await expect(top(page).getByText('选择', { exact: true })).toHaveCount(0)
  await top(page).locator('textarea').first().fill('润滑油液位过高，床身没有清洁')
  await top(page).getByText('暂不派单').click()
  // The user has no permission to list all devices.
  backend.next('/device/list', { envelope: { success: false, msg: '您没有此操作的权限' } })
  await top(page).getByText('保存', { exact: true }).last().click()
  await expect(top(page).getByText('维保异常项')).toBeVisible()
  const order = backend.store.device_order.at(-1)!
  expect(order.inspection_record_id).toBe(record.id)
  expect(order.device_order_relation_list).toEqual([{ device_id: record.device_id }])
  await top(page).getByText('维保异常项').click()
  for (const { the_value } of record.fieldValueList!.filter(({ is_exception }) => is_exception === 1))
    await expect(top(page).locator('.field-line', { hasText: '执行情况' }).getByText(the_value, { exact: true })).toBeVisible()

  await top(page).getByLabel('返回').click()
  await expect(abnormalRecords).toHaveCount(previousCount - 1)
})
