import { expect, it, vi } from 'vitest'
import { crm } from '../../src/enums/crm'
import { startWeChat, waitUntil } from './wechat'
import { tap, type } from './simulate'

it('signs in, links the WeChat account, and saves changes on a slow network', async () => {
  const unlink = vi.fn()
  const applyUpdate = vi.fn()
  let finishUpdate = () => {}
  const phone = await startWeChat({
    getUpdateManager: () => ({
      applyUpdate,
      onCheckForUpdate() {},
      onUpdateFailed() {},
      onUpdateReady(callback: () => void) { finishUpdate = callback },
    }),
    getFileSystemManager: () => ({ readdir: ({ success }: any) => success({ files: ['photo.jpg'] }), unlink }),
    login: ({ success }: any) => success({ code: 'code' }),
    showToast: ({ complete }: any) => complete?.(),
  })
  const { backend } = phone
  const getInputs = () => phone.top.dom.querySelectorAll('wx-input')

  phone.open('/pages/Login')
  expect(unlink, 'deletes watermarked photos of an earlier run')
    .toHaveBeenCalledWith(expect.objectContaining({ filePath: expect.stringMatching(/photo\.jpg$/) }))
  type(getInputs()[0], backend.account.mobile)
  type(getInputs()[1], backend.account.password)
  tap(phone.top, '我已阅读并同意')
  await waitUntil(() => expect(phone.text).toContain('✓'))
  tap(phone.top, '立即登录')
  await waitUntil(() => expect(phone.text).toContain('请关联微信'))
  tap(phone.top, '确定')
  await waitUntil(() => expect(backend.store.user[0].openid).toBeTruthy())

  const [{ id, name }] = backend.store.customer
  phone.open(`/packageCRM/customer/Detail?id=${id}`)
  await waitUntil(() => expect(phone.text).toContain(name))
  tap(phone.top, '修改')
  await waitUntil(() => expect(phone.text).toContain('修改客户'))
  backend.next('/customer/edit', { delay: 500 })
  await waitUntil(() => expect(getInputs().length).toBeGreaterThan(1))
  type(getInputs()[1], '昆山新名')
  finishUpdate()
  await waitUntil(() => expect(phone.text).toContain('新版本已经准备好'))
  expect(applyUpdate, 'no restart while the user is editing').not.toHaveBeenCalled()
  tap(phone.top, '取消')
  tap(phone.top, '保存')
  await waitUntil(() => expect(phone.text).toContain('提交中...'))
  await waitUntil(() => expect(phone.text).toMatch(/客户详情.*昆山新名/))

  // In WeChat, users can leave a page before it has saved. The contract is still saved, and the next form stays open.
  const contract = backend.store.customer_contract.find(({ status }) => status === crm.CONTRACT_STATUS.DRAFT.v)!
  phone.open(`/packageCRM/contract/Edit?id=${contract.id}`)
  await waitUntil(() => expect(phone.text).toContain('存为草稿'))
  backend.next('/customer_contract/detail', { delay: 300 })
  tap(phone.top, '存为草稿')
  await waitUntil(() => expect(phone.text).toContain('提交中...'))
  wx.navigateBack({ delta: 1 })
  phone.open('/packageCRM/customer/Edit?id=2')
  const nextForm = phone.top
  await waitUntil(() => expect(backend.calls.map(({ path }) => path)).toContain('/customer_contract/edit'))
  await new Promise(resolve => setTimeout(resolve, 300))
  expect(phone.top === nextForm).toBe(true)

  // If the user only goes back, the previous page is blocked until the contract has been saved, and shows the change.
  phone.open(`/packageCRM/contract/Detail?id=${contract.id}`)
  await waitUntil(() => expect(phone.text).toContain(contract.code))
  tap(phone.top, '修改')
  await waitUntil(() => expect(phone.text).toContain('存为草稿'))
  type(phone.top.dom.querySelector('wx-textarea')!, '周末送货')
  backend.next('/customer_contract/edit', { delay: 500 })
  tap(phone.top, '存为草稿')
  await waitUntil(() => expect(phone.text).toContain('提交中...'))
  wx.navigateBack({ delta: 1 })
  await waitUntil(() => expect(phone.text).toMatch(/合同详情.*提交中\.\.\./))
  await waitUntil(() => expect(phone.text).toMatch(/周末送货(?!.*提交中)/))

  // After a rejection, the previous page reloads, because the record may have changed.
  tap(phone.top, '修改')
  await waitUntil(() => expect(phone.text).toContain('存为草稿'))
  backend.next('/customer_contract/edit', { delay: 500, envelope: { success: false, msg: '合同状态已改变' } })
  tap(phone.top, '存为草稿')
  await waitUntil(() => expect(backend.calls.at(-1)!.path).toBe('/customer_contract/edit'))
  wx.navigateBack({ delta: 1 })
  await waitUntil(() => expect(backend.calls.at(-1)!.path).toBe('/customer_contract/detail'))
  contract.remark = '下周送货'
  await waitUntil(() => expect(phone.text).toContain('下周送货'))

  phone.open(`/packageCRM/customer/Edit?id=${id}`)
  await waitUntil(() => expect(getInputs().length).toBeGreaterThan(1))
  type(getInputs()[3], '13900000009')
  // In the meantime, a colleague has made another contact the default.
  const oldContact = backend.store.linkman.find(({ customer_id, is_default }) => customer_id === id && is_default === 1)!
  backend.store.linkman.push({ ...oldContact, id: 990, name: '方敏' })
  oldContact.is_default = 2
  backend.next('/customer/edit', { delay: 500 })
  tap(phone.top, '保存')
  await waitUntil(() => expect(phone.text).toContain('提交中...'))
  // Pages further below are blocked, too.
  wx.navigateBack({ delta: 2 })
  await waitUntil(() => expect(phone.text).toContain('提交中...'))
  await waitUntil(() => expect(phone.text).toContain('默认联系人已更换'))
})
