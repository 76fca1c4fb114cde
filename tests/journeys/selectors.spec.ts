import type { Page } from '@playwright/test'
import { expect, getParams, homeUrl, sheet, test, top } from '../fixtures'
import { answer, choose, row, search } from '../selecting'

test('changes the initial selection with users from several searches', async ({ signedIn: page, backend }) => {
  await choose(page, '人员（多选）', { isMulti: true, value: ['3', '7'], valueStr: ['老周', '老孙'], resultItems: [{ id: 7, mine: true }] })
  await expect(top(page).getByText('确定(2)')).toBeVisible()

  await search(page).fill('林晓')
  await row(page, '林晓雯').click()
  await search(page).fill('周子')
  await expect(row(page, '林晓雯')).toHaveCount(0)
  // 周子昂 has the ID 3 and is already selected, so the tap deselects him.
  await row(page, '周子昂').click()
  await expect(top(page).getByText('确定(2)')).toBeVisible()
  await search(page).fill('徐建')
  await row(page, '徐建华').click()
  await top(page).getByText('确定(3)').click()

  const users = ['林晓雯', '徐建华'].map(name => backend.store.user.find(({ real_name }) => real_name === name)!)
  expect(await answer(page)).toMatchObject({
    value: [7, ...users.map(({ id }) => id)],
    valueStr: ['老孙', ...users.map(({ name }) => name)],
    item: [{ id: 7, mine: true }, ...users.map(({ id }) => ({ id }))],
  })
})

/** Pulls the list down with a finger to refresh it. */
async function pullToRefresh(page: Page) {
  const cdpSession = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...y: number[]) =>
    cdpSession.send('Input.dispatchTouchEvent', { type, touchPoints: y.map(y => ({ x: 180, y })) })
  await touch('touchStart', 300)
  for (const y of [320, 360, 420, 480])
    await touch('touchMove', y)
  await touch('touchEnd')
}

test('returns selected rows, even if the list no longer contains them', async ({ signedIn: page, backend }) => {
  const contracts = backend.store.customer_contract.slice(0, 2).map(({ code, customer_id }) =>
    `${code} | ${backend.store.customer.find(({ id }) => id === customer_id)!.name}`)
  for (const [preset, start, names] of [
    ['加工单备料', { wareType: 'produce_bill', produceBillId: 1 }, ['高速主轴', '接近开关']],
    ['关联对象', { value: { data: '{"module":"customer_contract"}' } }, contracts],
  ] as const) {
    await choose(page, preset, { isMulti: true, ...start })
    for (const name of names) {
      await search(page).fill(name.split(' ')[0])
      await row(page, name).click()
    }
    await top(page).getByText('确定(2)').click()
    const { valueStr, itemList } = await answer(page)
    expect([valueStr, itemList.length]).toEqual([names, 2])
  }

  await page.evaluate(() => sessionStorage.setItem('portal_user', '{"value":{"userId":1,"enterprise_id":1}}'))
  await choose(page, '我的产品', { isMulti: true, enterpriseId: 1 })
  const lastProduct = top(page).getByText('LZ2400101')
  await expect(async () => {
    await top(page).locator('.uni-scroll-view').last().evaluate(element => element.scrollTo(0, 1e6))
    await expect(lastProduct).toBeVisible({ timeout: 300 })
  }).toPass()
  await lastProduct.click()
  await top(page).locator('.uni-scroll-view').last().evaluate(element => element.scrollTo(0, 0))
  const callCount = backend.calls.length
  // Pull-to-refresh doesn't work while the list is scrolling.
  await expect(async () => {
    await pullToRefresh(page)
    expect(backend.calls.slice(callCount).at(-1)?.params.pageNo).toBe(1)
  }).toPass()
  await expect(lastProduct).toHaveCount(0)
  await top(page).getByText('确定(1)').click()
  expect(await answer(page)).toMatchObject({ value: [1], valueArr: [{ device: { id: 1 } }] })
})

test('returns the selection once, and nothing if the user cancels', async ({ signedIn: page }) => {
  await choose(page, '筛选商品', { pageType: 'feedback_search', isInDel: true })
  await row(page, '刀柄').click()
  await expect(top(page).locator('.selector-answer')).toContainText('"valueStr": "刀柄/SP0040/BT40-ER32"')

  await choose(page, '人员（多选）', { isMulti: true, value: [3], valueStr: ['老周'] })
  await top(page).getByText('取消').click()
  await expect(top(page).locator('.selector-answer')).toHaveText('还没有选择')

  // A double tap must not close the previous page, too.
  await choose(page, '客户', {})
  await row(page, '常熟中联齿轮有限公司').dblclick()
  await expect(top(page).locator('.selector-answer')).toContainText('常熟中联齿轮有限公司')
  // The user goes back immediately after the tap, before the selector has closed.
  await choose(page, '筛选商品', {})
  await row(page, '刀柄').evaluate((name: HTMLElement) => {
    name.click()
    name.closest('uni-page')!.querySelector<HTMLElement>('[aria-label="返回"]')!.click()
  })
  await page.waitForTimeout(800)
  await expect(top(page).locator('.selector-answer')).toHaveText('还没有选择')
})

test('shows no rows of an earlier search, loads all rows of the list, and offers a retry after a failure', async ({ signedIn: page, backend }) => {
  await choose(page, '设备', { isMulti: true })
  await expect(row(page, '3 号三坐标测量机')).toBeVisible()

  // The response to the first search arrives after the response to the second one.
  backend.next('/device/list', { delay: 2500 })
  await search(page).fill('喷涂')
  await expect.poll(() => backend.calls.at(-1)?.params.keyword).toBe('喷涂')
  await search(page).fill('空压机')
  await expect(row(page, '3 号螺杆空压机')).toBeVisible()
  await page.waitForTimeout(1500)
  await expect(row(page, '3 号喷涂线')).toHaveCount(0)

  await search(page).fill('')
  await expect(row(page, '3 号三坐标测量机')).toBeVisible()
  backend.next('/device/list', { status: 500, body: '' })
  const list = top(page).locator('.uni-scroll-view').last()
  await list.evaluate(element => element.scrollTo(0, 1e6))
  await top(page).getByText('重试').click()
  const deviceCount = backend.store.device.filter(({ enterprise_id, del }) => enterprise_id === 1 && del !== 1).length
  await expect(async () => {
    await list.evaluate(element => element.scrollTo(0, 1e6))
    await expect(top(page).getByText('没有更多了')).toBeVisible({ timeout: 300 })
  }).toPass()
  // The list only renders rows near the screen. Only in the middle, this includes all of them.
  await list.evaluate(element => element.scrollTo(0, element.scrollHeight / 2))
  await expect(top(page).getByText(/^设备编号:/)).toHaveCount(deviceCount)
})

test('loads all goods of the selected category, even after the user has gone back to the top of the category tree', async ({ signedIn: page, backend }) => {
  await choose(page, '报修商品', { isMulti: true })
  await top(page).getByText('选择商品分类>').click()
  await sheet(page).getByText('备品备件').click()
  await expect(row(page, '滤芯')).toBeVisible()
  await sheet(page).getByText('备品备件').click()
  await sheet(page).getByText('取消').click()
  await top(page).locator('.uni-scroll-view').last().evaluate(element => element.scrollTo(0, 1e6))

  const getSecondPageParams = () => getParams(backend, '/goods/portal_goods_list').filter(({ pageNo }) => pageNo === 2)
  await expect.poll(getSecondPageParams).toHaveLength(1)
  expect(getSecondPageParams()[0]).toMatchObject({ category_id: 20 })
})

test('loads more pages of the goods and products that customers can report, and of the spare parts that match a search', async ({ signedIn: page, backend }) => {
  const { goods, single } = backend.store
  single.forEach((product) => { product.customer_id = 1 })
  goods.forEach((machine) => { machine.part_ids = goods.map(({ id }) => id) })
  for (const [preset, start, path, keyword] of [
    ['扫码报修商品', { isMulti: true }, '/autocomplete/goods', ''],
    ['产品', { customerId: 1, pageType: 'scan' }, '/autocomplete/not_login_single', ''],
    ['维保备件', { pageType: 'device', deviceId: 1, type: 1 }, '/goods_stock/inspection_plan_goods_bom_selector', 'SP'],
  ] as const) {
    await choose(page, preset, start)
    await search(page).fill(keyword)
    await expect(async () => {
      await top(page).locator('.uni-scroll-view').last().evaluate(element => element.scrollTo(0, 1e6))
      expect(getParams(backend, path).map(({ pageNo }) => pageNo)).toContain(3)
    }).toPass()
  }
})

test('remembers the selected source of goods for the next time', async ({ signedIn: page, backend }) => {
  const start = { pageType: 'feedback_search' }
  await choose(page, '筛选商品', start)
  await top(page).getByText('全部').click()
  await top(page).getByText('自产').click()
  await expect.poll(() => backend.calls.at(-1)?.params.source).toBe(1)
  await page.goBack()
  await choose(page, '筛选商品', start)
  await expect.poll(() => backend.calls.at(-1)?.params.source).toBe(1)
  await expect(top(page).getByText('自产').first()).toBeVisible()
})

test('a reloaded selector closes with a message, because it can no longer return a selection', async ({ signedIn: page }) => {
  await choose(page, '客户', { identity: 1 })
  await page.reload()
  await expect(page.getByText('此页面的内容已失效，请重新打开')).toBeVisible()
  await expect(page).toHaveURL(homeUrl)
})
