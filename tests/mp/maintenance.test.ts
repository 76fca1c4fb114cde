import { expect, it, vi } from 'vitest'
import { startWeChat, waitUntil } from './wechat'
import { drawnWith, scrollToEnd, tap, touch, type } from './simulate'

it('a check sheet scrolls to a missing value, and records the spare parts', async () => {
  const phone = await startWeChat()
  phone.signIn()
  const { inspection_record: records, inspection_task: [task], device: [device], field: fields } = phone.backend.store
  const recordCount = records.length
  fields.forEach((field) => { field.must_fill = field.label === '主轴温度 ℃' ? 1 : 2 })
  phone.open('/packagePlanDevice/inspectionTask/Edit', {
    infoNotScanItem: { infoNotScan: { ...task, inspection_content_id: 2 }, deviceList: device },
  })
  await waitUntil(() => expect(phone.text).toContain('未使用备件'))
  tap(phone.top, '选择')
  await waitUntil(() => tap(phone.top, '切割喷嘴'))
  await waitUntil(() => tap(phone.top, '确定(1)'))

  vi.spyOn(Element.prototype, 'getBoundingClientRect').mockImplementation(function (this: Element) {
    return { top: this.className.includes('form-row') ? 500 : 100 } as DOMRect
  })
  await waitUntil(() => tap(phone.top, '提交'))
  await waitUntil(() => expect(drawnWith(phone.top.dom.querySelector('wx-scroll-view'))).toContain(500 - 100 - 12))

  type(phone.top.dom.querySelector('wx-input'), '60')
  tap(phone.top, '提交')
  await waitUntil(() => expect(records).toHaveLength(recordCount + 1))
  expect(records[recordCount]).toMatchObject({ goods_record: [{ number: 1 }] })
})

it('doesn\'t block the form if WeChat never saves a signature because the user has left its page', async () => {
  const showToast = vi.fn(({ complete }) => complete?.())
  const canvasToTempFilePath = vi.fn()
  const canvas = new Proxy({}, { get: () => () => {} })
  const phone = await startWeChat({ showToast, canvasToTempFilePath, createCanvasContext: () => canvas })
  phone.signIn()
  phone.open('/packagePlanDevice/deviceOrder/Finish?id=1')
  phone.open('/packageAfterSale/SignPageApp', { channelValue: {} })
  touch(phone.top.dom.querySelector('wx-canvas'))
  tap(phone.top, '确定')
  await waitUntil(() => expect(canvasToTempFilePath).toHaveBeenCalled())
  wx.navigateBack({ delta: 1 })
  await waitUntil(() => expect(showToast).toHaveBeenCalledWith(expect.objectContaining({ title: '签字保存失败，请重试' })))
  await waitUntil(() => expect(phone.text).toMatch(/回执签字(?!.*提交中)/))
})

it('taps open the details of a user, the log of a repair order, and the status picker of a device', async () => {
  const phone = await startWeChat()
  phone.signIn()
  phone.open('/packageSetting/user/List')
  await waitUntil(() => tap(phone.top, '黄思敏'))
  await waitUntil(() => expect(phone.text).toContain('用户详情'))

  phone.open('/packagePlanDevice/deviceOrder/Detail?id=1')
  await waitUntil(() => tap(phone.top, phone.text.match(/最新进展\[.*?\]/)![0]))
  await waitUntil(() => expect(phone.text).toContain('维修工单进度'))
  await waitUntil(() => expect(phone.top.dom.querySelector('wx-scroll-view')).toBeTruthy())
  const getRequestCount = () => phone.backend.calls.filter(({ path }) => path === '/device_order/detail').length
  await waitUntil(() => expect(getRequestCount()).toBe(2))
  // The log is complete, so scrolling to its end must not load it again.
  scrollToEnd(phone.top)
  await new Promise(resolve => setTimeout(resolve, 100))
  expect(getRequestCount()).toBe(2)

  phone.open('/packagePlanDevice/deviceOrder/Finish?id=1')
  await waitUntil(() => tap(phone.top, phone.backend.store.device[0].name))
  await waitUntil(() => expect(phone.text).toContain('请选择状态'))
})
