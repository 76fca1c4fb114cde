import { answerAddresses, chooseOnWheel, expect, fieldByTitle, open, selectOption, sheet, tapVisible, test, top } from '../fixtures'

test.use({ geolocation: { latitude: 31.2304, longitude: 121.4737 } })

test('adds a customer with a place from the map, keeps the values if saving fails, and opens the new customer', async ({ signedIn: page, backend, context }) => {
  await context.grantPermissions(['geolocation'])
  await open(page, '/packageCRM/customer/List')
  await top(page).getByLabel('新增').click()
  await fieldByTitle(page, '客户名称').locator('input').fill('华东数控')
  await tapVisible(page, '同客户名')
  await selectOption(fieldByTitle(page, '所属行业'))

  await context.setOffline(true)
  await tapVisible(page, '地图定位')
  await tapVisible(page, '未能加载页面，点击重试')
  await expect(page.getByText('点击重试')).toBeVisible()
  await context.setOffline(false)
  await tapVisible(page, '未能加载页面，点击重试')
  await expect(top(page).getByText('上海地铁站').first()).toBeVisible()
  const map = (await top(page).locator('.browser-map').boundingBox())!
  const mapImage = top(page).locator('.browser-map img[src*="staticmap"]').first()
  const firstImageUrl = (await mapImage.getAttribute('src'))!
  const placesRequest = page.waitForRequest(/place\/around/)
  await page.mouse.move(map.x + 250, map.y + 100)
  await page.mouse.down()
  await page.mouse.move(map.x + 100, map.y + 150, { steps: 4 })
  await page.mouse.up()
  await placesRequest
  // The first image is removed when the image for the new position has loaded.
  await expect(mapImage).not.toHaveAttribute('src', firstImageUrl)
  await tapVisible(page, '搜索地点')
  await top(page).locator('input').fill('深圳')
  await tapVisible(page, '搜索')
  await tapVisible(page, '深圳软件园')
  await tapVisible(page, '确认选点')
  await expect(fieldByTitle(page, '详细地址')).toContainText('深圳软件园')

  backend.next('/customer/add', { envelope: { success: false, msg: '客户名称已存在' } })
  await tapVisible(page, '保存')
  await expect(page.getByText('客户名称已存在')).toBeVisible()
  await expect(fieldByTitle(page, '客户名称').locator('input')).toHaveValue('华东数控')
  await tapVisible(page, '保存')
  await expect(page).toHaveURL(/customer\/Detail\?id=/)
  const newCustomer = backend.store.customer.find(({ name }) => name === '华东数控')!
  const belongsToCustomer = ({ customer_id }: { customer_id?: number }) => customer_id === newCustomer.id
  expect(backend.store.linkman.find(belongsToCustomer)).toMatchObject({ name: '华东数控', is_default: 1 })
  expect(backend.store.address.find(belongsToCustomer))
    .toMatchObject({ address: '深圳软件园', is_accurate: 1, full_address: expect.stringContaining('深圳市') })
})

test('restarts the app if a new release has removed the script of a page', async ({ signedIn: page }) => {
  // Some servers return index.html for missing files.
  await page.route('**/assets/*.js', route => route.fulfill({ contentType: 'text/html', body: '<!DOCTYPE html>' }))
  await open(page, '/packageInformation/knowledge/List')
  await expect(page.getByText('未能加载页面，点击重试')).toBeVisible()
  // During a reload, this call sometimes never returns.
  await page.unrouteAll()
  const reloaded = page.waitForEvent('load')
  await tapVisible(page, '未能加载页面，点击重试')
  await reloaded
  await expect(top(page).getByLabel('新增')).toBeVisible()
})

test('moves the map by touch in browsers without pointer events, such as iOS 12', async ({ signedIn: page, context }) => {
  await context.grantPermissions(['geolocation'])
  await page.addInitScript(() => Reflect.deleteProperty(window, 'PointerEvent'))
  await open(page, '/packageCRM/customer/Edit')
  await page.reload()
  await tapVisible(page, '地图定位')
  await expect(top(page).getByText('上海地铁站').first()).toBeVisible()
  const map = (await top(page).locator('.browser-map').boundingBox())!
  const placesRequest = page.waitForRequest(/place\/around/)
  const cdpSession = await context.newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...offsets: number[]) =>
    cdpSession.send('Input.dispatchTouchEvent', { type, touchPoints: offsets.map(x => ({ x: map.x + x, y: map.y + 100 })) })
  await touch('touchStart', 250)
  for (const x of [220, 180, 140, 100])
    await touch('touchMove', x)
  await touch('touchEnd')
  await placesRequest
})

test('goes back to the form from a page that failed to load, even if the form is the only open page', async ({ signedIn: page, context }) => {
  await open(page, '/packageCRM/customer/Edit')
  await page.reload()
  await fieldByTitle(page, '客户名称').locator('input').fill('华东数控')
  await context.setOffline(true)
  await tapVisible(page, '地图定位')
  await expect(page.getByText('点击重试')).toBeVisible()
  await top(page).locator('.uni-page-head-btn').click()
  await expect(fieldByTitle(page, '客户名称').locator('input')).toHaveValue('华东数控')
})

test('keeps the stored selection if its options load slowly, fail to load or no longer include it', async ({ signedIn: page, backend }) => {
  const customer = backend.store.customer[1]
  customer.tag_ids = [1, 2]
  const { linkman, address } = backend.store
  const oldContact = linkman.find(({ customer_id, is_default }) => customer_id === customer.id && is_default === 1)!
  // The form removes these spaces. This doesn't count as a change by the user.
  oldContact.mobile = '138 0000 0001'
  const [first, second, ...others] = backend.store.customer_tag
  backend.hold('/customer_tag/list', { status: 500 })
  backend.next('/customer_tag/list', { envelope: { data: [second, ...others] } })
  await open(page, `/packageCRM/customer/Edit?id=${customer.id}`)
  await fieldByTitle(page, '客户标签').getByText(`${first.name},${second.name}`).click()
  await expect(sheet(page).getByText('加载中...')).toBeVisible()
  await expect(sheet(page).getByText('确认')).toHaveCount(0)
  backend.release()
  await sheet(page).getByText('重试').click()
  await sheet(page).getByText(others[0].name, { exact: true }).click()
  await sheet(page).getByText('确认').click()
  // In the meantime, a colleague selects another default contact and address. The form must not overwrite them.
  const newContact = { ...oldContact, id: 9000, name: '顾晓燕', mobile: '13900009000' }
  linkman.push(newContact)
  oldContact.is_default = 2
  const oldAddress = address.find(({ customer_id, is_default }) => customer_id === customer.id && is_default === 1)!
  const newAddress = { ...oldAddress, id: 9000, address: '新厂房 3 号' }
  address.push(newAddress)
  oldAddress.is_default = 2
  backend.next('/customer/detail', { status: 500 })
  await tapVisible(page, '保存')
  await expect(page.getByText('请求异常，错误代码：500')).toBeVisible()
  await tapVisible(page, '保存')
  await expect.poll(() => customer.tag_ids).toEqual([1, 2, others[0].id])
  expect(newContact).toMatchObject({ id: 9000, name: '顾晓燕', mobile: '13900009000' })
  expect(newAddress).toMatchObject({ id: 9000, address: '新厂房 3 号' })
  await expect(page).not.toHaveURL(/customer/)

  // The options no longer include the stored selection.
  const emptyList = { envelope: { success: true, data: [] } }
  const noTypes = { envelope: { success: true, data: { sales_expense_type: [] } } }
  const {
    customer_remind: [visit],
    customer_contract: [contract],
    sales_expense: [expense],
    device: [device],
    user: [user],
    team: [team],
  } = backend.store
  const getContactName = (id: unknown) => backend.store.linkman.find(row => row.id === id)!.name
  for (const [route, path, response, title, name] of [
    [`/packageCRM/follow/Edit?id=${visit.id}`, '/dropdown/linkman', emptyList, '联系人', getContactName(visit.linkman_id)],
    [`/packageCRM/contract/Edit?id=${contract.id}`, '/dropdown/linkman', emptyList, '联系人', getContactName(contract.linkman_id)],
    [`/packageCRM/salesExpense/Add?id=${expense.id}`, '/dropdown/get_designate_dropdown', noTypes, '支出类别', backend.store.sales_expense_type.find(({ id }) => id === expense.type_id)!.name],
    [`/packagePlanDevice/deviceOrder/DeviceTransfer?id=1&teamId=${team.id}&teamName=${team.name}`, '/dropdown/device_order_resp_team', emptyList, '团队', team.name],
    [`/packagePlanDevice/device/Edit?id=${device.id}`, '/dropdown/device_resp_team', emptyList, '团队', backend.store.team.find(({ id }) => id === device.team_id)!.name],
    [`/packageSetting/user/Edit?id=${user.id}`, '/dropdown/team', emptyList, '团队', team.name],
  ] as const) {
    backend.next(path, response)
    await open(page, route)
    await fieldByTitle(page, title).getByText(name).click()
    await expect(sheet(page)).toBeInViewport({ ratio: 0.99 })
    await sheet(page).getByText(/确定|确认/).click()
    await expect(fieldByTitle(page, title), route).toContainText(name)
  }

  // The options load while the picker is open.
  const lastTeam = backend.store.team.at(-1)!
  const otherDevice = backend.store.device[1]
  otherDevice.team_id = lastTeam.id
  backend.next('/dropdown/device_resp_team', { delay: 1500 })
  await open(page, `/packagePlanDevice/device/Edit?id=${otherDevice.id}`)
  await fieldByTitle(page, '团队').getByText(lastTeam.name).click()
  await sheet(page).getByText('确定').click()
  await expect(fieldByTitle(page, '团队')).toHaveText(new RegExp(`团队${lastTeam.name}`))
  await expect(fieldByTitle(page, '负责人')).toContainText(backend.store.user.find(({ id }) => id === otherDevice.resp_user_id)!.real_name)
})

test('records a visit only with its position, shows it on the map and in the list, and deletes it', async ({ signedIn: page, backend, context }) => {
  await open(page, '/packageCRM/follow/List')
  await expect(top(page).getByText(/^共/)).toBeVisible()
  await top(page).getByLabel('新增').click()
  await tapVisible(page, '保存')
  await expect(page.getByText('客户不能为空')).toBeVisible()

  const customer = backend.store.customer[0]
  await fieldByTitle(page, '客户').getByText('请选择').click()
  await top(page).getByText(customer.name).click()
  await expect(fieldByTitle(page, '客户')).toContainText(customer.name)
  await expect(fieldByTitle(page, '联系人'))
    .toContainText(backend.store.linkman.find(({ customer_id, is_default }) => customer_id === customer.id && is_default === 1)!.name)
  await selectOption(fieldByTitle(page, '跟单类型'), '上门跟单')
  await expect(fieldByTitle(page, '跟单类型')).toContainText('上门跟单')
  await top(page).locator('textarea').fill('看了新车间，要两台加工中心的报价')
  await selectOption(fieldByTitle(page, '下次跟单'))
  await expect(top(page).getByText(/^将在.*提醒您跟单$/)).toBeVisible()

  await page.evaluate(() => {
    navigator.geolocation.getCurrentPosition = (_, fail) => fail!({ message: 'denied' } as GeolocationPositionError)
  })
  await tapVisible(page, '保存')
  await expect(page.getByText(/^定位失败/)).toBeVisible()
  await tapVisible(page, '确认')
  expect(backend.calls.some(({ path }) => path === '/customer_remind/add')).toBe(false)
  await context.grantPermissions(['geolocation'])
  await page.evaluate(() => { delete (navigator.geolocation as Partial<Geolocation>).getCurrentPosition })
  await tapVisible(page, '保存')

  await expect(page).toHaveURL(/follow\/Detail\?id=/)
  expect(backend.calls.find(({ path }) => path === '/customer_remind/add')!.params)
    .toMatchObject({ customer_id: customer.id, location: '121.478223,31.228458' })
  await top(page).getByLabel('查看跟单位置').click()
  await expect(top(page).locator('.browser-map-callout')).toContainText('上海市')
  await page.goBack()
  await expect(page).toHaveURL(/follow\/Detail/)
  await page.goBack()
  await expect(top(page).getByText('跟单位置').first()).toBeVisible()

  const total = top(page).getByText(/^共/)
  const count = backend.store.customer_remind.length
  await expect(total).toHaveText(new RegExp(`共\\s*${count}\\s`))
  await top(page).getByText('跟单时间').first().click()
  await top(page).getByLabel('更多').click()
  await tapVisible(page, '删除')
  await expect(page.getByText('真的要删除 客户跟单 吗?')).toBeVisible()
  await tapVisible(page, '删除')
  await expect(page).toHaveURL(/follow\/List/)
  await expect(total).toHaveText(new RegExp(`共\\s*${count - 1}\\s`))
})

test('adds a contact to a supplier, adds an address to a customer, and makes it the default address', async ({ signedIn: page, backend }) => {
  const supplier = backend.store.supplier[0]
  await open(page, `/packageCRM/Linkman?isSupplier=1&supplierId=${supplier.id}`)
  await fieldByTitle(page, '联系人姓名').locator('input').fill('长'.repeat(21))
  await tapVisible(page, '保存')
  await expect(page.getByText('联系人姓名最多可以输入 20 个字符。')).toBeVisible()
  await fieldByTitle(page, '联系人姓名').locator('input').fill('许安')
  await fieldByTitle(page, '联系人电话').locator('input').fill('+86 138-0013-8000')
  await tapVisible(page, '保存')
  await expect.poll(() => backend.store.supplier_linkman.find(({ name }) => name === '许安'))
    .toMatchObject({ supplier_id: supplier.id, mobile: '13800138000' })

  const customer_id = backend.store.customer[1].id
  await expect(page).not.toHaveURL(/Linkman/)
  await open(page, `/packageCRM/Address?customerId=${customer_id}`)
  await tapVisible(page, '保存')
  await expect(page.getByText('请填写地区')).toBeVisible()
  await selectOption(fieldByTitle(page, '地区'))
  await fieldByTitle(page, '详细地址').locator('input').fill('东长安街 1 号')
  await tapVisible(page, '保存')
  await expect.poll(() => backend.store.address.find(({ address }) => address === '东长安街 1 号'))
    .toMatchObject({ customer_id, is_accurate: 2, is_default: 2 })

  const { id } = backend.store.address.find(({ address }) => address === '东长安街 1 号')!
  await expect(page).not.toHaveURL(/Address/)
  await open(page, `/packageCRM/customer/Detail?id=${customer_id}&tabName=address`)
  await top(page).getByText('东长安街 1 号').click()
  await top(page).getByLabel('更多').click()
  await tapVisible(page, '默认地址')
  await expect.poll(() => backend.store.address.filter(row => row.customer_id === customer_id && row.is_default === 1).map(row => row.id))
    .toEqual([id])
})

test('finds the district of a pasted address in a municipality, and explains where to delete addresses', async ({ signedIn: page, backend, context }) => {
  const result = { location: { lat: 31.23, lng: 121.47 } }
  await answerAddresses(context, () => ({ status: 0, result }))
  backend.next('/enterprise/get_tencent_map_key', { envelope: { success: true, data: 'KEY' } })
  await page.reload()
  const { id } = backend.store.customer[1]
  const openForm = async () => {
    await open(page, `/packageCRM/customer/Edit?id=${id}`)
    await expect(fieldByTitle(page, '客户名称').locator('input')).toHaveValue(backend.store.customer[1].name)
  }
  const getDefaultAddress = () => backend.store.address.find(({ customer_id, is_default }) => customer_id === id && is_default === 1)

  await openForm()
  await tapVisible(page, '重新选择')
  const parseAddress = async () => {
    await tapVisible(page, '地址解析')
    await top(page).locator('.popup-content textarea').fill('人民大道 200 号')
    await tapVisible(page, '解析')
  }
  await parseAddress()
  await expect(fieldByTitle(page, '地区')).toContainText('上海市-上海市-黄浦区')
  backend.next('/enterprise/location2address_by_miniapp', { envelope: { success: true, data: {} } })
  await parseAddress()
  await expect(page.getByText('获取位置失败，请稍后重试')).toBeVisible()
  await expect(fieldByTitle(page, '地区')).toContainText('上海市-上海市-黄浦区')
  await tapVisible(page, '保存')
  await expect.poll(getDefaultAddress)
    .toMatchObject({ province_code: 310000, city_code: 310100, area_code: 310101, address: '人民大道 200 号' })
  await expect(page).not.toHaveURL(/Edit/)

  await openForm()
  await fieldByTitle(page, '地区').getByLabel('清除').click()
  await top(page).locator('input[maxlength="70"]').fill('')
  await tapVisible(page, '保存')
  await expect(page.getByText('地址没有删除，请到客户详情的“地址”中删除')).toBeVisible()
})

test('keeps a new district that the stored regions lack, and shows it when the regions have loaded again', async ({ signedIn: page, backend }) => {
  const address = backend.store.address.find(({ is_accurate, area_code }) => is_accurate !== 1 && area_code)!
  const { area_code, customer_id } = address
  const openForm = () => open(page, `/packageCRM/Address?customerId=${customer_id}&id=${address.id}`)
  await openForm()
  const region = fieldByTitle(page, '地区')
  await expect(region).toContainText(/-.+-/)
  const regionText = (await region.textContent())!
  await page.evaluate(code => [localStorage, sessionStorage].forEach((storage) => {
    const removeRegion = (_: string, part: unknown) => Array.isArray(part) ? part.filter(region => region.code !== code) : part
    storage.setItem('regionTree', JSON.stringify(JSON.parse(storage.getItem('regionTree')!), removeRegion))
  }), area_code)
  await page.route('**/region/tree', route => route.abort())
  await page.reload()
  await openForm()
  await expect(region).toContainText('-')
  // The picker may report the region a moment after it has appeared.
  await page.waitForTimeout(300)
  await tapVisible(page, '保存')
  const findRequest = () => backend.calls.find(({ path }) => path === '/address/edit')
  await expect.poll(findRequest).toMatchObject({ params: { area_code } })
  await expect(page).not.toHaveURL(/Address/)

  // The regions load again while the picker is open. Its columns stay as they are.
  await page.unroute('**/region/tree')
  backend.next('/region/tree', { delay: 2000 })
  const response = page.waitForResponse('**/region/tree')
  await openForm()
  await expect(region).toContainText('江苏省')
  await region.click()
  await expect(sheet(page)).toBeInViewport({ ratio: 0.99 })
  await sheet(page).getByText('上海市').first().click()
  await response
  await chooseOnWheel(page)
  await expect(region).toContainText('地区上海市-上海市-黄浦区')

  await page.reload()
  await expect(region).toHaveText(regionText)
})
