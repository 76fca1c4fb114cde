import type { Locator, Page } from '@playwright/test'
import { createVideo, expect, fieldByTitle, findVisible, open, selectFiles, selectOption, sendStringIds, sheet, test, top } from '../fixtures'

async function addVideos(page: Page, title: string, source: string, names: string[]) {
  await fieldByTitle(page, title).getByText('添加附件').click()
  await selectFiles(() => findVisible(page, source).click(), page, names.map(createVideo))
  for (const name of names)
    await expect(fieldByTitle(page, title).getByText(name)).toBeVisible()
}

async function upload(page: Page, title: string, source: string, names: string[]) {
  await addVideos(page, title, source, names)
  await expect(fieldByTitle(page, title).getByText('上传中...')).toHaveCount(0)
}

async function sign(page: Page, title: string) {
  await fieldByTitle(page, title).getByText('点击此处签字').click()
  await expect(page).toHaveURL(/SignPageApp/)
  const { x, y } = (await top(page).locator('canvas').boundingBox())!
  await page.touchscreen.tap(x + 80, y + 80)
  await findVisible(page, '确定').click()
  await expect(fieldByTitle(page, title).locator('img')).toBeVisible()
}

async function openForm(page: Page, view: string) {
  await open(page, '/packageGallery/Form')
  await top(page).getByText(view, { exact: true }).click()
}

/** Returns the extension fields (`e___…`) and check results (`i___…`) of the last request to this path. */
function getSentFields(calls: { path: string, params: Record<string, unknown> }[], path: string) {
  const { params } = calls.findLast(call => call.path === path)!
  return Object.fromEntries(Object.entries(params).filter(([name]) => /^[ei]___/.test(name)))
}

test('saves and shows a field of each type, and submits it again unchanged', async ({ signedIn: page, backend }) => {
  await openForm(page, '每种字段')
  const nameplateInput = fieldByTitle(page, '铭牌编号').locator('input')
  await nameplateInput.fill('00123')
  await findVisible(page, '保存').click()
  await expect(page.getByText('请选择紧急程度')).toBeVisible()

  await fieldByTitle(page, '报修设备').getByText('请选择').click()
  await expect(page).toHaveURL(/AssociationObjectSelector/)
  await top(page).getByText('SB0029').click()
  await expect(fieldByTitle(page, '设备编号').locator('input')).toHaveValue('SB0029')
  await expect(fieldByTitle(page, '设备图片').locator('img')).toHaveCount(1)
  await expect(nameplateInput).toHaveValue('00123')

  const power = fieldByTitle(page, '额定功率 kW').locator('input')
  for (const [typed, expectedText] of [['-5', '-5'], ['.5', '0.5'], ['99999999999', '10000000000'], ['12.345', '12.34']]) {
    await power.fill('')
    await power.pressSequentially(typed)
    await power.blur()
    await expect(power).toHaveValue(expectedText)
  }
  await power.selectText()
  await page.keyboard.insertText('1,234,567.89')
  await expect(power).toHaveValue('1234567.89')
  await power.fill('12.34')
  for (const expectedSign of ['-12.34', '12.34']) {
    await fieldByTitle(page, '额定功率 kW').getByLabel('正负号').click()
    await expect(power).toHaveValue(expectedSign)
  }
  await findVisible(page, '计算').click()
  await expect(fieldByTitle(page, '每月预计电费')).toContainText('1737.47')

  for (const title of ['购置日期', '预约上门时间', '紧急程度']) {
    await selectOption(fieldByTitle(page, title))
    await expect(fieldByTitle(page, title).getByText('请选择')).toHaveCount(0)
  }
  await fieldByTitle(page, '涉及部件').getByText('请选择').click()
  await expect(page.getByText('其他', { exact: true })).toHaveCount(0)
  await findVisible(page, '导轨').click()
  await findVisible(page, '冷却系统').click()
  await findVisible(page, '确认').click()

  const longText = '早班 7:40 开始异响\n换过轴承 👷‍♀️🔧\n仍未消除'
  await fieldByTitle(page, '联系电话').locator('input').fill('021-05566778')
  await fieldByTitle(page, '电子邮箱').locator('input').fill('lin@example.com')
  await fieldByTitle(page, '备件快递单号').locator('input').fill('009007199254740993001')
  await fieldByTitle(page, '故障现象与已经采取的措施').locator('textarea').fill(longText)
  await upload(page, '随机资料', '图片或视频', ['a.mp4', 'b.mp4'])
  await upload(page, '现场照片', '拍视频', ['c.mp4'])
  await sign(page, '客户签字')
  await findVisible(page, '保存').click()

  const saved = top(page).locator('.form-saved')
  for (const text of ['00123', '12.34', '1737.47', '停产', '导轨,冷却系统', '021-05566778', '009007199254740993001', 'a.mp4', 'b.mp4', 'c.mp4', 'SB0029'])
    await expect(saved).toContainText(text)
  await expect(saved.getByText('早班').locator('xpath=ancestor-or-self::uni-text')).toHaveText(longText, { useInnerText: true })

  const firstFields = getSentFields(backend.calls, '/gallery/add')
  expect(Object.values(firstFields)).toEqual(expect.arrayContaining(['00123', '12.34', '2,5', longText, '009007199254740993001']))
  expect(Object.keys(firstFields)).toHaveLength(15)
  // Give the form time to apply the stored values, so that these are submitted.
  await page.waitForTimeout(500)
  await findVisible(page, '保存').click()
  await expect.poll(() => backend.calls.some(({ path }) => path === '/gallery/edit')).toBe(true)
  expect(getSentFields(backend.calls, '/gallery/edit')).toEqual(firstFields)
})

test('uploads a signature without waiting for the videos of the form', async ({ signedIn: page, backend }) => {
  await openForm(page, '每种字段')
  backend.next('/upload/file', { delay: 30_000 }, 3)
  await addVideos(page, '随机资料', '图片或视频', ['a.mp4', 'b.mp4', 'c.mp4'])
  await expect(fieldByTitle(page, '随机资料').getByText('上传中...')).toHaveCount(3)
  await sign(page, '客户签字')
  await expect(fieldByTitle(page, '随机资料').getByText('上传中...')).toHaveCount(3)
})

test('clears the values of a linked record when the user selects another one', async ({ signedIn: page, backend }) => {
  const createField = (id: number, label: string, type: string, more = {}) => ({
    id,
    name: `e___${id}`,
    label,
    type,
    module: 'gallery',
    must_fill: 2,
    ...more,
  })
  const data = [
    createField(1, '设备', 'association_object', { data: '{"module":"device"}' }),
    createField(2, '说明书', 'association_attr', { data: '{"top_fields":1,"has_fields":"files","me_type":"file","me_label":"设备"}' }),
    createField(3, '验收签字', 'association_attr', { data: '{"top_fields":1,"has_fields":"sign","me_type":"sign","me_label":"设备"}' }),
    createField(4, '保修到期', 'date', { auto_fill_rule: '{"field":{"key":"end","parent_id":1}}' }),
  ]
  backend.next('/field/list', { envelope: { success: false, msg: '系统繁忙' } })
  await openForm(page, '每种字段')
  backend.next('/field/list', { envelope: { success: true, data } })
  await findVisible(page, '重试').click()

  const selectRecord = async (code: string, record: object) => {
    backend.next('/field/get_association_data_detail', { envelope: { success: true, data: record } })
    await fieldByTitle(page, '设备').locator('.row.w-full').click()
    await top(page).getByText(code).click()
    await expect(fieldByTitle(page, '设备')).toContainText(code)
  }
  const image = { url: '/a.png', full_url: `${page.url().split('#')[0]}img/machines/machiningCenter.png`, original_name: '说明书.png' }
  await selectRecord('SB0029', { files: [image], sign: [image], end: '2030-01-31' })
  await expect(fieldByTitle(page, '说明书')).toContainText('说明书.png')
  await expect(fieldByTitle(page, '验收签字')).not.toContainText('无')
  await expect(fieldByTitle(page, '保修到期')).toContainText('2030-01-31')
  await selectRecord('SB0028', { code: 'SB0028' })
  await expect(fieldByTitle(page, '说明书')).not.toContainText('说明书.png')
  await expect(fieldByTitle(page, '验收签字')).toContainText('无')
  await expect(fieldByTitle(page, '保修到期')).toContainText('请选择')
})

test('an edit page waits for its fields, scrolls to a missing value, and saves the values that it shows', async ({ signedIn: page, backend }) => {
  backend.next('/field/list', { envelope: { success: false, msg: '系统繁忙' } })
  await open(page, '/packageGallery/RecordForm')
  await expect(top(page).getByText('系统繁忙')).toBeVisible()
  await expect(page.getByText('保存', { exact: true })).toHaveCount(0)
  await findVisible(page, '重试').click()

  await fieldByTitle(page, '名称').locator('input').fill('主轴大修')
  await fieldByTitle(page, '金额').locator('input').fill('12000.')
  await fieldByTitle(page, '备注').locator('textarea').fill('长'.repeat(201))
  await expect(fieldByTitle(page, '备注').getByText('200/200')).toBeVisible()
  await findVisible(page, '保存').click()
  await expect(page.getByText('请填写铭牌编号')).toBeVisible()
  await expect(fieldByTitle(page, '铭牌编号')).toBeInViewport({ ratio: 1 })
  await fieldByTitle(page, '铭牌编号').locator('input').fill('007')
  await findVisible(page, '计算').click()
  await selectOption(fieldByTitle(page, '紧急程度'))
  await findVisible(page, '保存').click()
  await expect(page.getByText('新增成功')).toBeVisible()

  const { name, money, remark, delivery_date, fieldValueList } = backend.store.gallery[0] as any
  expect([name, money, remark]).toEqual(['主轴大修', '12000', '长'.repeat(200)])
  expect(delivery_date).toMatch(/^\d{4}-\d\d-\d\d$/)
  expect(fieldValueList.map(({ the_value }: any) => the_value)).toEqual(expect.arrayContaining(['007', '1560.00', '停产']))
})

const taps = {
  'an immediate tap': (button: Locator) => button.click(),
  'an immediate tap that doesn\'t move the focus': (button: Locator) => button.dispatchEvent('click'),
}
for (const [name, tap] of Object.entries(taps)) {
  test(`saves the last typed characters after ${name}`, async ({ signedIn: page, backend }) => {
    backend.next('/field/list', { envelope: { success: true, data: [] } })
    await open(page, '/packageGallery/RecordForm')
    await expect(fieldByTitle(page, '名称')).toBeVisible()
    // Inputs emit the first key at once and delay the following keys. While the clock is paused, these aren't emitted.
    await page.clock.install()
    await page.clock.pauseAt(Date.now() + 30_000)
    await fieldByTitle(page, '名称').locator('input').pressSequentially('主轴大修')
    await fieldByTitle(page, '备注').locator('textarea').pressSequentially('停机两天')
    await fieldByTitle(page, '金额').locator('input').pressSequentially('12.345')
    await tap(findVisible(page, '保存'))
    await page.clock.resume()
    await expect(page.getByText('新增成功')).toBeVisible()
    expect(backend.store.gallery[0]).toMatchObject({ name: '主轴大修', money: '12.34', remark: '停机两天' })
  })
}

/** From now on, adds the name of each component that the page renders to `window.renderedNames`. */
function recordRenders(page: Page) {
  return page.evaluate(() => {
    const { renderedNames } = Object.assign(window, { renderedNames: [] as string[] })
    const visited = new Set()
    function watch(node: any) {
      const { component, children, suspense } = node ?? {}
      if (component && !visited.has(component)) {
        visited.add(component)
        const { render, type } = component
        component.render = function (...args: unknown[]) {
          renderedNames.push(type.__name ?? type.name)
          return render.apply(this, args)
        }
        watch(component.subTree)
      }
      if (suspense)
        watch(suspense.activeBranch)
      if (Array.isArray(children))
        children.forEach(watch)
    }
    watch((document.querySelector('#app') as any)._vnode)
  })
}

/**
 * Returns a function that measures the CPU time of the page in seconds. Elapsed time would depend on the tests that run
 * in parallel.
 */
async function measureCpuTime(page: Page) {
  const session = await page.context().newCDPSession(page)
  await session.send('Performance.enable', { timeDomain: 'threadTicks' })
  return async () => {
    const { metrics } = await session.send('Performance.getMetrics')
    return metrics.find(({ name }) => name === 'TaskDuration')!.value
  }
}

test('renders 100 fields quickly, and only the edited one while the user types', async ({ signedIn: page }) => {
  await openForm(page, '每种字段')
  await expect(fieldByTitle(page, '铭牌编号')).toBeVisible()
  const getCpuTime = await measureCpuTime(page)
  const startTime = await getCpuTime()
  await top(page).getByText('100 个字段', { exact: true }).dispatchEvent('click')
  await expect(top(page).getByText('100 涉及部件')).toBeVisible()
  const seconds = await getCpuTime() - startTime
  console.log('100 fields opened in', seconds.toFixed(2), 's')
  expect(seconds).toBeGreaterThan(0)
  // On a current computer, it takes 0.3 s, and on a busy one 0.5 s.
  expect(seconds).toBeLessThan(2)

  // Images render again when they have loaded.
  await expect(top(page).locator('uni-image:not(:has(img))')).toHaveCount(0)
  await recordRenders(page)
  await fieldByTitle(page, '4 铭牌编号').locator('input').press('7')
  await expect(fieldByTitle(page, '4 铭牌编号').locator('input')).toHaveValue('7')
  const renderedNames = await page.evaluate(() => (window as any).renderedNames as string[])
  expect(new Set(renderedNames)).toEqual(new Set(['Input', 'FieldEditor', 'TextField']))
  expect(renderedNames.filter(name => name === 'FieldEditor')).toHaveLength(1)
})

test('a check sheet marks abnormal values, and submits the result of each value', async ({ signedIn: page, backend }) => {
  await openForm(page, '检查表')
  const card = (title: string) => fieldByTitle(page, title).locator('xpath=../../..')
  const result = (title: string) => card(title).getByRole('switch')
  const temperature = fieldByTitle(page, '主轴温度 ℃').locator('input')
  for (const [typed, isNormal] of [['9', false], ['10', true], ['20。5', true], ['65.01', false]] as const) {
    await temperature.selectText()
    await temperature.pressSequentially(typed)
    await expect(temperature).toHaveValue(typed.replace('。', '.'))
    await expect(result('主轴温度 ℃')).toHaveAttribute('aria-checked', String(isNormal))
  }
  // The user can't mark a value outside of its limits as normal.
  await result('主轴温度 ℃').click({ force: true })
  await expect(card('主轴温度 ℃')).toContainText('异常')
  await card('主轴温度 ℃').getByLabel('参考值').click()
  await expect(page.getByText('上限、下限：').locator('xpath=ancestor-or-self::uni-text'))
    .toHaveText('上限、下限：\n上限：65\n下限：10', { useInnerText: true })
  await page.goBack()
  await expect(page.getByText('上限、下限：')).toBeHidden()
  await expect(temperature).toHaveValue('65.01')

  await fieldByTitle(page, '报警记录').getByText('请选择').click()
  await findVisible(page, '无').click()
  await findVisible(page, '超程').click()
  await findVisible(page, '确认').click()
  await fieldByTitle(page, '异响').locator('input').fill('轻微')
  await result('异响').click()
  await findVisible(page, '提交').click()

  await expect(top(page).locator('.form-saved').getByText('异常', { exact: true })).toHaveCount(3)
  // 1 is abnormal, 2 is normal.
  const values = getSentFields(backend.calls, '/gallery_sheet/add')
  expect(Object.entries(values).filter(([name]) => name.startsWith('i')).map(([, flag]) => Number(flag))).toEqual([1, 2, 1, 1, 2, 2])
})

test('opens category pickers with the stored category if the backend sends IDs as strings', async ({ signedIn: page }) => {
  await sendStringIds(page)
  for (const [form, category, sibling] of [
    ['/packagePlanDevice/device/Edit?id=1', '金加工设备/车床', '磨床'],
    ['/packageInformation/knowledge/Edit?id=1', '故障处理/机械', '激光'],
  ]) {
    await open(page, form)
    await top(page).getByText(category).click()
    await expect(sheet(page).getByText(sibling)).toBeVisible()
  }
})
