import { expect, it, vi } from 'vitest'
import { startWeChat, waitUntil } from './wechat'
import { tap, touch, type } from './simulate'

it('saves a contact or request even if the customer leaves the form, but doesn\'t select the contact', async () => {
  const showToast = vi.fn(({ complete }) => complete?.())
  const phone = await startWeChat({ showToast, getNetworkType: ({ success }: any) => success({ networkType: 'wifi' }) })
  const { backend } = phone
  const leave = () => wx.navigateBack({ delta: 1 })
  async function leaveWhileSaving(path: string, button: string) {
    backend.next(path, { delay: 500 })
    backend.calls.length = 0
    tap(phone.top, button)
    await waitUntil(() => expect(backend.calls.map(call => call.path)).toContain(path))
    leave()
  }
  async function edit(index: number) {
    touch(phone.top.dom.querySelectorAll('.icon-parks--inline-block')[index])
    await waitUntil(() => expect(phone.text).toContain('修改联系信息'))
  }
  async function rename(name: string) {
    await edit(0)
    type(phone.top.dom.querySelector('wx-input')!, name)
    await leaveWhileSaving('/end_user_address/edit', '保存')
  }

  // Without a default contact, the form asks for one.
  backend.next('/end_user_address/default', { envelope: { success: true, data: null } })
  phone.open('/packageGallery/Portal')
  phone.open('/packageSinglePage/portal/RepairInfo?enterpriseId=1&userId=55&repairType=3')
  await waitUntil(() => expect(phone.text).toContain('停机情况'))
  tap(phone.top, '请选择联系信息')
  await waitUntil(() => expect(phone.text).toContain('李秀英'))
  await rename('周先生')
  await waitUntil(() => expect(phone.text).toContain('周先生'))
  await rename('吴先生')
  // The response arrives while the customer is on another form.
  await edit(1)
  await new Promise(resolve => setTimeout(resolve, 700))
  leave()
  await waitUntil(() => expect(phone.text).toMatch(/吴先生.*新增联系信息/))

  tap(phone.top, '李秀英\u00A0\u00A013812340002')
  await waitUntil(() => expect(phone.text).toMatch(/李秀英.*停机情况/))
  type(phone.top.dom.querySelector('wx-textarea')!, '主轴异响'.padEnd(5001, '。'))
  await leaveWhileSaving('/feedback/customer_add', '提交')
  await waitUntil(() => expect(showToast).toHaveBeenCalledWith(expect.objectContaining({ title: '申请已提交' })))
  expect(phone.text).toContain('客户门户')
  // On Android, the text area reports a character more than it accepts.
  expect(String(backend.calls.find(({ path }) => path === '/feedback/customer_add')!.params.content)).toHaveLength(5000)
})

it('closes the message about an unknown code when the customer scans another one', async () => {
  const exitMiniProgram = vi.fn()
  const phone = await startWeChat({ exitMiniProgram })
  const scan = (code: string) => wx.reLaunch({ url: `/packageSinglePage/ProductScanTraceability?code=${code}&enterprise_id=1` })
  scan('ZS0')
  await waitUntil(() => expect(phone.text).toContain('未找到溯源码信息'))
  // The response for this code arrives after the next scan.
  phone.backend.next('/traceability_code/traceability_detail_and_goods_by_code', { delay: 300 })
  scan('ZS1')
  scan(`ZS${phone.backend.store.single[0].code}`)
  await waitUntil(() => expect(phone.text).toContain('床身加工'))
  await new Promise(resolve => setTimeout(resolve, 500))
  expect(phone.text).not.toContain('未找到溯源码信息')
  scan('ZS0')
  await waitUntil(() => tap(phone.top, '确认'))
  await waitUntil(() => expect(exitMiniProgram).toHaveBeenCalledOnce())
})

it('hides the share menu on the pages for fault reports and repairs', async () => {
  const hideShareMenu = vi.fn()
  const phone = await startWeChat({ hideShareMenu })
  const pages = [
    'ProductScanDetail',
    'FeedbackByEnterprise?enterpriseId=1',
    'portal/RepairInfo?enterpriseId=1&repairType=3',
    'portal/sendRepair/SendRepairService?enterpriseId=1',
  ]
  pages.forEach(page => phone.open(`/packageSinglePage/${page}`))
  expect(hideShareMenu).toHaveBeenCalledTimes(pages.length)
})
