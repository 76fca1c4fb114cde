import type { Page } from '@playwright/test'
import { button, chooseOnWheel, doubleTap, expect, open, pixel, scan, selectOption, sheet, tap, test, top } from '../fixtures'

const field = (page: Page, label: string) => top(page).locator('.form-row', { hasText: label }).first()
const permission = (page: Page, name: string) => top(page).locator('.fun-row', { hasText: name })
const enabledPermission = (page: Page, name: string) => permission(page, name).locator('[aria-checked="true"]')

const save = (page: Page) => top(page).getByText('保存').click()

async function selectAction(page: Page, action: string) {
  await top(page).getByLabel('更多').click()
  await sheet(page).getByText(action, { exact: true }).click()
}

test('filters users by team, adds a user, changes the permissions, disables the user and resets the password', async ({ signedIn: page, backend }) => {
  await tap(page, '用户管理')
  await expect(top(page).getByText('共 25 条数据')).toBeVisible()
  await top(page).getByLabel('筛选').click()
  await selectOption(top(page).locator('.filter-row', { hasText: '团队' }), '华南服务组')
  await sheet(page).getByText('确定').click()
  const memberCount = backend.store.user.filter(({ team_ids }) => team_ids.includes(3)).length
  await expect(top(page).getByText(`共 ${memberCount} 条数据`)).toBeVisible()

  await top(page).getByLabel('新增').click()
  // Otherwise, Chrome fills in the password of the administrator.
  await expect(field(page, '密码').locator('input')).toHaveAttribute('autocomplete', 'new-password')
  const fillIn = (label: string, text: string) => field(page, label).locator('input').fill(text)
  await fillIn('用户名', 'jiangyue')
  await fillIn('姓名', '蒋悦')
  await fillIn('手机号', '1390000')
  await fillIn('密码', 'first pass')
  await save(page)
  await expect(page.getByText('请填写角色')).toBeVisible()
  await selectOption(field(page, '角色'), '销售')
  await field(page, '部门').getByText('请选择').click()
  await sheet(page).getByText('服务部').click()
  await sheet(page).getByText('备件中心').click()
  await field(page, '团队').getByText('请选择').click()
  await sheet(page).getByText('华南服务组').click()
  await sheet(page).getByText('确认').click()
  await save(page)
  await expect(page.getByText('请输入有效的手机号')).toBeVisible()
  await fillIn('手机号', '13900000001')
  await save(page)
  await expect(page.getByText('密码不能有空格')).toBeVisible()
  await fillIn('密码', 'first-pass')
  await top(page).getByText('设置').click()
  await expect(enabledPermission(page, '查看客户')).toBeVisible()
  await top(page).getByText('确定').click()
  await save(page)

  await expect(page).toHaveURL(/user\/Detail/)
  const user = backend.store.user.at(-1)!
  expect(user).toMatchObject({
    real_name: '蒋悦',
    password: 'first-pass',
    department_id: 7,
    team_ids: [3],
    is_virtual: 2,
    data_fun: expect.stringMatching(/^100,101\|1,102,103,106\|1,200,201/),
  })
  await top(page).getByText('用户二维码').scrollIntoViewIfNeeded()
  await expect.poll(async () => scan(page, await page.screenshot())).toBe(`user:${user.id}`)
  await top(page).getByText('查看').click()
  await expect(enabledPermission(page, '查看客户')).toBeVisible()
  await expect(enabledPermission(page, '删除客户')).toHaveCount(0)
  await expect(top(page).getByText('确定')).toHaveCount(0)
  await permission(page, '删除客户').getByRole('switch').click()
  await expect(enabledPermission(page, '删除客户')).toHaveCount(0)
  await page.goBack()

  await top(page).getByText('修改', { exact: true }).click()
  await top(page).getByText('设置').click()
  await permission(page, '删除客户').getByRole('switch').click()
  await permission(page, '查看客户').getByText('团队').click()
  await top(page).getByText('确定').click()
  // The form loads the latest version of the user before it saves. Only the next request, by the detail page, is slow.
  backend.next('/user/detail', {})
  backend.next('/user/detail', { delay: 2000 })
  await save(page)
  await expect(page.getByText('修改成功')).toBeVisible()
  await expect(page).toHaveURL(/user\/Detail/)
  expect(user.data_fun).toMatch(/^101\|2,102,103,104,106\|1,200,201/)
  expect(user).toMatchObject({ department_id: 7, team_ids: [3], password: 'first-pass' })
  await top(page).getByText('查看').click()
  await expect(enabledPermission(page, '删除客户')).toBeVisible()
  await page.goBack()

  await selectAction(page, '禁用')
  await page.getByText('确定', { exact: true }).last().click()
  await expect(page.getByText('禁用成功')).toBeVisible()
  await top(page).getByText('修改', { exact: true }).click()
  await expect(page.getByText('已禁用的用户不可修改')).toBeVisible()
  await selectAction(page, '启用')
  await expect(page.getByText('启用成功')).toBeVisible()

  await selectAction(page, '重置密码')
  await sheet(page).getByText('确定').click()
  await expect(page.getByText('请输入新密码')).toBeVisible()
  await sheet(page).locator('input').fill('second-pass')
  // The second tap of a double tap must not confirm the dialog that the first one has opened.
  const { x, y } = (await sheet(page).getByText('确定').boundingBox())!
  await doubleTap(page, x + 20, y + 20)
  await page.waitForTimeout(500)
  await expect(page.getByText('点击确定后密码将被重置，确定要提交吗?')).toBeVisible()
  await page.getByText('确定', { exact: true }).last().click()
  await expect(page.getByText('修改成功')).toBeVisible()
  expect(user).toMatchObject({ is_enable: 1, password: 'second-pass' })

  // After a reload, the page no longer has the user whose permissions it has shown.
  await top(page).getByText('查看').click()
  await expect(enabledPermission(page, '查看客户')).toBeVisible()
  await page.reload()
  await expect(page.getByText('此页面的内容已失效，请重新打开')).toBeVisible()
})

test('keeps the department and the permissions of a user if the options load late or fail', async ({ signedIn: page, backend }) => {
  const user = backend.store.user.find(({ id }) => id === 5)!
  const role = backend.store.role.find(({ name }) => name === '服务工程师')!
  // The page is open twice, for different users.
  await open(page, '/packageSetting/user/Edit?id=6')
  await expect(field(page, '姓名').locator('input')).toHaveValue(backend.store.user.find(({ id }) => id === 6)!.real_name)
  backend.next('/category/department_tree', { status: 500 })
  backend.next('/fun/enterprise_fun_list', { status: 500 })
  await open(page, '/packageSetting/user/Edit?id=5')
  await expect(field(page, '部门').getByText('服务部/现场服务')).toBeVisible()
  // Back navigation closes the open sheet instead of the page, also on the second page.
  await field(page, '角色').getByText('服务主管').click()
  await expect(sheet(page).getByText('确定')).toBeVisible()
  await page.goBack()
  await expect(sheet(page)).toHaveCount(0)
  await expect(page).toHaveURL(/user\/Edit\?id=5/)
  await top(page).getByText('设置').click()
  await expect(top(page).getByText('重试')).toBeVisible()
  await expect(top(page).getByText('确定')).toHaveCount(0)
  await top(page).getByText('重试').click()
  await expect(enabledPermission(page, '查看工单')).toBeVisible()
  await page.goBack()

  backend.next('/role/detail', { delay: 2000 })
  await field(page, '角色').getByText('服务主管').click()
  await chooseOnWheel(page, role.name)
  await save(page)
  await expect(page.getByText('修改成功')).toBeVisible()
  expect(user).toMatchObject({ department_id: 6, role_id: role.id, data_fun: role.data_fun })
  await expect(button(page, '用户管理')).toBeVisible()

  // Saving a phone number must not restore permissions that were removed in the meantime.
  await open(page, '/packageSetting/user/Edit?id=5')
  await field(page, '手机号').locator('input').fill('13900000005')
  Object.assign(user, { role_id: 3, data_fun: '100,101|1' })
  backend.next('/user/detail', { status: 500 })
  await save(page)
  await expect(page.getByText('请求异常，错误代码：500')).toBeVisible()
  await save(page)
  await expect(button(page, '用户管理')).toBeVisible()
  expect(user).toMatchObject({ mobile: '13900000005', role_id: 3, data_fun: '100,101|1' })

  // In a new enterprise, the founder has no role, no team and no stored permissions.
  Object.assign(user, { is_founder: 1, data_fun: '', real_name: '创始人', role_id: undefined, team_ids: [] })
  backend.store.team = []
  await open(page, '/packageSetting/user/Edit?id=5')
  await expect(field(page, '姓名').locator('input')).toHaveValue('创始人')
  await save(page)
  await expect(button(page, '用户管理')).toBeVisible()
})

test('reloads the app after users have edited their own account, and adds a new user from the device form', async ({ signedIn: page, backend }) => {
  await open(page, '/packageSetting/user/Edit?id=1')
  await save(page)
  await expect(page.getByText('您修改了自己的权限,需要重定向到首页')).toBeVisible()
  await page.waitForTimeout(500)
  // A tap outside the dialog doesn't close it.
  await page.mouse.click(10, 10)
  await page.getByText('确认', { exact: true }).last().click()
  await expect(button(page, '用户管理')).toBeVisible()

  await open(page, '/packagePlanDevice/device/Edit')
  backend.next('/dropdown/role', { status: 500 })
  await top(page).getByText('新建').click()
  await top(page).getByText('重试').click()
  for (const [label, text] of [['用户名', 'luoyi'], ['姓名', '罗毅'], ['手机号', '13900000002'], ['密码', 'secret']])
    await field(page, label).locator('input').fill(text)
  await selectOption(field(page, '角色'), '销售')
  await field(page, '团队').getByText('请选择').click()
  await sheet(page).getByText('销售一组').click()
  await sheet(page).getByText('确认').click()
  backend.hold('/user/detail')
  await save(page)
  const responsibleUser = top(page).locator('.form-row', { hasText: '负责人' })
  await expect(responsibleUser.getByText('罗毅')).toBeVisible()
  expect(backend.store.user.at(-1)).toMatchObject({ real_name: '罗毅', role_id: 3 })
  // Another user is selected before the details of the new one have loaded.
  await responsibleUser.getByText('罗毅').click()
  await top(page).getByText('何静', { exact: true }).click()
  await expect(responsibleUser.getByText('何静')).toBeVisible()
  backend.release()
  await page.waitForTimeout(500)
  await expect(responsibleUser.getByText('何静')).toBeVisible()
})

test('saves a user only after the new photo is uploaded, even if the user has canceled the first selection', async ({ signedIn: page, backend }) => {
  // The response arrives during the upload.
  backend.next('/category/department_tree', { delay: 2000 })
  await open(page, '/packageSetting/user/Edit?id=5')
  const openChooser = async () => {
    const chooser = page.waitForEvent('filechooser')
    await top(page).getByLabel('选择照片').click()
    return chooser
  }
  // Browsers before 2023 don't report that the user has canceled.
  await openChooser()
  backend.next('/upload/img', { delay: 3000 })
  await (await openChooser()).setFiles({ name: 'face.png', mimeType: 'image/png', buffer: pixel })
  await expect(page.getByText('上传中...')).toBeVisible()
  await save(page)
  await expect(button(page, '用户管理')).toBeVisible()
  expect(backend.store.user.find(({ id }) => id === 5)!.face).toContain('/files/')
})
