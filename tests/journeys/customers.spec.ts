import type { Page } from '@playwright/test'
import type { Backend } from '../../backend'
import { expect, fieldByTitle, findVisible, getParams, open, selectOption, sheet, tapVisible, test, top } from '../fixtures'

const tab = (page: Page, name: string) => top(page).getByText(new RegExp(`^${name}(\\(\\d+\\))?$`))

async function openCustomer(page: Page, { store }: Backend, id: number) {
  await open(page, `/packageCRM/customer/Detail?id=${id}`)
  await expect(top(page).getByText(store.customer.find(row => row.id === id)!.name).first()).toBeVisible()
}

test('loads the related records of a customer in pages, retries after a failure, and ignores late responses of other tabs', async ({ signedIn: page, backend }) => {
  await openCustomer(page, backend, 25)
  await tab(page, '合同收支').click()
  const cards = top(page).getByText('创建时间', { exact: true })
  await expect(cards).toHaveCount(15)

  backend.next('/customer_financier/list', { cut: true })
  await cards.last().scrollIntoViewIfNeeded()
  await top(page).getByText('重试').click()
  await expect(cards).toHaveCount(30)

  // The response for the contracts arrives after the user has selected another tab.
  backend.next('/customer_contract/list', { delay: 1500 })
  await tab(page, '合同').click()
  await tab(page, '发票').click()
  await expect(top(page).getByText('开票金额')).toHaveCount(15)
  await page.waitForTimeout(1500)
  await expect(top(page).getByText('合同金额')).toHaveCount(0)

  await tab(page, '客户反馈').click()
  await expect(top(page).getByText('请在电脑端或其他应用中查看客户反馈')).toBeVisible()
})

test('follows, tags and disables a customer, and corrects the position of an address', async ({ signedIn: page, backend, context }) => {
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ longitude: 120.98, latitude: 31.38 })
  await openCustomer(page, backend, 2)
  const getCustomer = () => backend.store.customer.find(({ id }) => id === 2)!

  // The backend stores the change, but its response is lost. The page reloads the customer, so the star shows the
  // change.
  backend.next('/customer/follow', { isDone: true, cut: true })
  await top(page).getByLabel('关注', { exact: true }).click()
  await expect(top(page).getByLabel('取消关注')).toBeVisible()

  await top(page).getByText('修改标签').click()
  await top(page).getByText('需回访', { exact: true }).last().click()
  backend.next('/customer/edit_customer_tags', { cut: true })
  await top(page).getByText('确认', { exact: true }).click()
  await expect(top(page).getByText('确认', { exact: true })).toBeVisible()
  await top(page).getByText('确认', { exact: true }).click()
  await expect.poll(() => getCustomer().tag_ids).toEqual([2, 5])

  await top(page).getByLabel('更多').click()
  await top(page).getByText('禁用', { exact: true }).click()
  await top(page).getByText('确定', { exact: true }).click()
  await expect(top(page).getByText('禁用', { exact: true }).first()).toBeVisible()
  expect(getCustomer().is_enable).toBe(2)

  await tab(page, '地址').click()
  await top(page).getByText('校准地址').click()
  await top(page).getByText('确认', { exact: true }).click()
  // The title of the sheet, and an error with the same text.
  await expect(page.getByText('请选择校准的地址')).toHaveCount(2)
  await sheet(page).getByText('锡士路').click()
  await top(page).getByText('确认', { exact: true }).click()
  const address = backend.store.address.find(({ customer_id }) => customer_id === 2)!
  await expect.poll(() => address.accurate_location).toBe('120.98,31.38')

  Object.assign(address, { is_accurate: 1, location: '120.98,31.38' })
  await openCustomer(page, backend, 2)
  await tab(page, '地址').click()
  const map = page.waitForEvent('popup')
  await top(page).locator('uni-image', { has: page.locator('[src*="accurate_address"]') }).click()
  await map
})

test('adds a note, and shows it in the log', async ({ signedIn: page, backend }) => {
  await openCustomer(page, backend, 3)
  await tab(page, '操作日志').click()
  await top(page).getByText('新增动态').click()
  const note = top(page).locator('textarea')
  const text = 'D:\\nc\\O1001.nc，运费$20'
  await note.fill('   ')
  await top(page).getByText('保存').click()
  await expect(page.getByText('客户动态不能为空')).toBeVisible()
  await note.fill(text)
  backend.next('/customer/remark', { cut: true })
  await top(page).getByText('保存').click()
  await expect.poll(() => getParams(backend, '/customer/remark')).toHaveLength(1)
  await expect(note).toHaveValue(text)
  // The button works again after the error has appeared.
  await expect(page.getByText('可能已经提交')).toBeVisible()
  await page.getByText('确认', { exact: true }).click()
  await top(page).getByText('保存').click()
  await expect(top(page).getByText(text)).toBeVisible()
})

test('adds a customer, a contact and a visit, hides a tab of the detail page, and deletes the customer', async ({ signedIn: page, backend, context }) => {
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ longitude: 120.98, latitude: 31.38 })
  const name = '昆山新客户有限公司'

  await top(page).getByText('客户管理').last().click()
  await top(page).getByLabel('新增').click()
  await top(page).locator('input').nth(1).fill(name)
  await tapVisible(page, '同客户名')
  await tapVisible(page, '地图定位')
  // Enabled when the places around the user have loaded.
  await expect(findVisible(page, '确认选点')).not.toHaveClass(/opacity-50/)
  await tapVisible(page, '确认选点')
  await selectOption(fieldByTitle(page, '所属行业'))
  await tapVisible(page, '保存')
  await expect(top(page).getByText('客户详情')).toBeVisible()
  await expect(top(page).getByText(name).first()).toBeVisible()

  await tab(page, '联系人').click()
  await tapVisible(page, '新增联系人')
  await top(page).locator('input').first().fill('王采购')
  await tapVisible(page, '保存')
  await expect(top(page).getByText('王采购')).toBeVisible()
  await expect(tab(page, '联系人')).toHaveText('联系人(2)')

  await tab(page, '跟单').click()
  await tapVisible(page, '新增客户跟单')
  await selectOption(fieldByTitle(page, '跟单类型'), '上门跟单')
  await selectOption(fieldByTitle(page, '下次跟单'))
  await top(page).locator('textarea').first().fill('看了样机')
  await tapVisible(page, '保存')
  await expect(page).toHaveURL(/follow\/Detail/)
  await expect(top(page).getByText('看了样机')).toBeVisible()
  await page.goBack()
  await expect(top(page).getByText('看了样机')).toBeVisible()
  await expect(top(page).getByText('跟单位置')).toBeVisible()

  await top(page).getByLabel('选择标签').click()
  await tapVisible(page, '报价单')
  await tapVisible(page, '确认')
  await expect(tab(page, '报价单')).toHaveCount(0)
  await top(page).getByLabel('返回').click()
  await expect(top(page).getByText('我的客户')).toBeVisible()
  await top(page).getByText(name).click()
  await expect(top(page).getByText('客户详情')).toBeVisible()
  await expect(tab(page, '合同')).toBeVisible()
  await expect(tab(page, '报价单')).toHaveCount(0)

  const listRequestCount = getParams(backend, '/customer/list').length
  await top(page).getByLabel('更多').click()
  await tapVisible(page, '删除')
  await tapVisible(page, '删除')
  await expect(top(page).getByText('我的客户')).toBeVisible()
  await expect(top(page).getByText(name)).toHaveCount(0)
  // The list removes the customer without loading again.
  expect(getParams(backend, '/customer/list')).toHaveLength(listRequestCount)
})
