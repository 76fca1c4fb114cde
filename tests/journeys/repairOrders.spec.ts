import type { Page } from '@playwright/test'
import { service } from '../../src/enums/service'
import { button, chooseOnWheel, expect, field, getParams, open, selectOption, sheet, signIn, test, top } from '../fixtures'

const { DISPATCH, FINISH, WAIT_AUDIT, WAIT_RECEIVE } = service.DEVICE_ORDER_STATUS

async function selectTeam(page: Page, name: string) {
  await field(page, '团队').last().getByText(/组/).first().click()
  await chooseOnWheel(page, name)
}

test('creates, assigns and accepts a repair order, returns its receipt for changes, and approves it', async ({ signedIn: page, backend }) => {
  await top(page).getByText('维修工单', { exact: true }).last().click()
  await expect(top(page).getByText('全部(24)')).toBeVisible()
  await top(page).getByLabel('新增').click()

  await top(page).getByText('选择', { exact: true }).first().click()
  await top(page).getByText(backend.store.device[20].name).first().click()
  await button(page, '确定(1)').click()
  await top(page).locator('textarea').first().fill('主轴异响，停机后重启仍有')
  await top(page).getByText('暂不派单').click()
  await button(page, '保存').click()
  await expect(top(page).getByText('维修工单详情')).toBeVisible()
  const order = backend.store.device_order.at(-1)!
  expect(order).toMatchObject({ profile: '主轴异响，停机后重启仍有', status: DISPATCH.v })

  await button(page, '派单').click()
  await top(page).getByText('派单到团队', { exact: true }).click()
  await button(page, '派单').click()
  await expect(top(page).getByText('待接单').first()).toBeVisible()

  // After a connection error, the page reloads the order, but not the extension fields, so that the user sees only one
  // error.
  backend.next('/device_order/receive', { cut: true })
  for (const outcome of [page.getByText('请求失败'), button(page, '提交回执')]) {
    await button(page, '接单').click()
    await page.getByText('确认', { exact: true }).last().click()
    await expect(outcome).toBeVisible()
  }
  const paths = backend.calls.map(({ path }) => path)
  expect(paths.slice(paths.indexOf('/device_order/receive'))).not.toContain('/field/list')

  await button(page, '提交回执').click()
  await button(page, '选择').click()
  await top(page).getByText('可转位面铣刀盘').first().click()
  await button(page, '确定(1)').click()
  await top(page).getByLabel('增加').click()
  await button(page, '保存').click()
  await expect(page.getByText(/故障原因/).last()).toBeVisible()
  await field(page, '故障原因').getByText('请选择').click()
  await sheet(page).getByText('确定').click()
  await button(page, '保存').click()
  await expect(page.getByText('回执已提交成功')).toBeVisible()
  await expect(page.getByText('提交回执完成')).toBeHidden()
  await page.getByText('不邀请').click()
  await expect(button(page, '审核')).toBeVisible()

  await button(page, '审核').click()
  await button(page, '退回').click()
  await expect(page.getByText('请填写审核备注')).toBeVisible()
  await top(page).locator('textarea').fill('请补充更换的备件')
  await button(page, '退回').click()
  await expect(top(page).getByText('审核退回').first()).toBeVisible()

  await top(page).getByText('回执信息').click()
  await button(page, '修改回执').click()
  await expect(top(page).locator('.part-line input')).toHaveValue('2')
  await button(page, '保存').click()
  await page.getByText('不邀请').click()
  await top(page).getByText('详细信息').click()
  await button(page, '审核').click()
  await button(page, '通过').click()
  await expect(top(page).getByText('已完成').first()).toBeVisible()
  expect(order).toMatchObject({ status: FINISH.v, goods_record: [{ number: 2 }] })
})

test('explains why a user can\'t accept an order, reassigns it with a reason, and shows the customer\'s signature', async ({ signedIn: page, backend, address, browser }) => {
  const order = backend.store.device_order.find(({ status }) => status === DISPATCH.v)!
  await open(page, `/packagePlanDevice/deviceOrder/Detail?id=${order.id}`)
  await button(page, '派单').click()
  await top(page).getByText('派单到团队', { exact: true }).click()
  await selectTeam(page, '华南服务组')
  // A second tap doesn't reset the selected team.
  await top(page).getByText('派单到团队', { exact: true }).click()
  await button(page, '派单').click()
  await expect(top(page).getByText('待接单').first()).toBeVisible()
  await button(page, '接单').click()
  await expect(page.getByText('只有处理人可以接单')).toBeVisible()
  expect(order.status).toBe(WAIT_RECEIVE.v)

  const colleaguePage = await (await browser.newContext()).newPage()
  await colleaguePage.goto(address)
  await signIn(colleaguePage, backend.accountOf('罗永强'))
  await expect(top(colleaguePage).getByText('维修工单').first()).toBeVisible()
  await open(colleaguePage, `/packagePlanDevice/deviceOrder/Detail?id=${order.id}`)
  await top(colleaguePage).getByLabel('更多').click()
  await sheet(colleaguePage).getByText('转派').click()
  await button(colleaguePage, '转派').click()
  await expect(colleaguePage.getByText(/处理人|转派说明/).last()).toBeVisible()
  expect(order.status).toBe(WAIT_RECEIVE.v)
  const teamMember = backend.store.user.find(({ team_ids }) => team_ids.includes(order.belong_team_id!))!
  await field(colleaguePage, '处理人').getByText('请选择').click()
  await top(colleaguePage).getByText(teamMember.real_name).click()
  await button(colleaguePage, '确定').click()
  // Changing the team deselects the users of the previous one.
  await selectTeam(colleaguePage, '华南服务组')
  // A tap on the title also opens the selector.
  await field(colleaguePage, '处理人').getByText('处理人').click()
  await top(colleaguePage).getByText('罗永强').click()
  await button(colleaguePage, '确定').click()
  await top(colleaguePage).locator('textarea').fill('设备在我的片区')
  await button(colleaguePage, '转派').click()
  await expect(colleaguePage.getByText('派单成功')).toBeVisible()

  await button(colleaguePage, '接单').click()
  await colleaguePage.getByText('确认', { exact: true }).last().click()
  await button(colleaguePage, '提交回执').click()
  await field(colleaguePage, '故障原因').getByText('请选择').click()
  await sheet(colleaguePage).getByText('确定').click()
  await button(colleaguePage, '保存').click()
  await colleaguePage.getByText('邀请', { exact: true }).click()
  await button(colleaguePage, '分享给客户签字').click()
  await sheet(colleaguePage).getByText('复制链接').click()
  await expect(top(colleaguePage).getByText('维修工单详情')).toBeVisible()
  expect(order).toMatchObject({
    status: WAIT_AUDIT.v,
    handler_ids: [backend.store.user.find(({ real_name }) => real_name === '罗永强')!.id],
  })

  await top(colleaguePage).getByText('回执信息').click()
  await expect(top(colleaguePage).getByText('邀请客户远程签字')).toBeVisible()
  order.finish_sign = `${address}/img/sign.png`
  await colleaguePage.reload()
  await top(colleaguePage).getByText('回执信息').click()
  await expect(top(colleaguePage).locator(`uni-image img[src*="sign.png"]`)).toBeAttached()
  await expect(top(colleaguePage).getByText('邀请客户远程签字')).toHaveCount(0)
})

test('changes the status of one device in an order with devices of several teams', async ({ signedIn: page, backend }) => {
  const devices = [1, 2].map(team_id => ({ device: { ...backend.store.device[team_id], resp_user: { real_name: '赵志强', team_id } } }))
  backend.next(
    '/device_order/detail',
    { envelope: { success: true, data: { ...backend.store.device_order[0], device_order_relation_list: devices } } },
    2,
  )
  await open(page, `/packagePlanDevice/deviceOrder/Edit?id=${backend.store.device_order[0].id}`)
  await top(page).getByText(devices[0].device.name).first().click()
  await sheet(page).getByText('停用', { exact: true }).click()
  await expect(page.getByText('设备状态修改成功')).toBeVisible()
  await button(page, '保存').click()
  await expect.poll(() => backend.calls.find(({ path }) => path === '/device_order/edit')?.params.device_items).toHaveLength(2)
})

test('the date shortcuts and the filter replace each other\'s dates', async ({ signedIn: page, backend }) => {
  const getStartDate = () => getParams(backend, '/device_order/list').at(-1)?.created_at_start
  const shortcut = button(page, '本月')
  await open(page, '/packagePlanDevice/deviceOrder/List')
  await shortcut.click()
  await expect.poll(getStartDate).toMatch(/-01$/)

  await top(page).getByLabel('筛选').click()
  await selectOption(top(page).locator('.filter-row', { hasText: '报修时间' }))
  await button(page, '确定').click()
  await expect.poll(getStartDate).toMatch(/ 00:00:00$/)
  await expect(shortcut).not.toHaveClass(/text-main/)

  await button(page, '按日期').click()
  await expect(sheet(page)).toBeInViewport({ ratio: 0.99 })
  await page.goBack()
  await expect(sheet(page)).not.toBeInViewport()
  expect(getStartDate()).toMatch(/ 00:00:00$/)

  await shortcut.click()
  await expect.poll(getStartDate).toMatch(/-01$/)
  await expect(shortcut).toHaveClass(/text-main/)
})
