import { expect, it, vi } from 'vitest'
import { service } from '../../src/enums/service'
import { startWeChat, waitUntil } from './wechat'
import { tap, type } from './simulate'

it('clears the draft of a check sheet that the backend has saved, even if the response was lost', async () => {
  const showToast = vi.fn(({ complete }) => complete?.())
  const phone = await startWeChat({ showToast, getNetworkType: ({ success }: any) => success({ networkType: 'wifi' }) })
  phone.signIn()
  const { backend } = phone
  const [device] = backend.store.device
  const plan = backend.store.point_inspection_plan.find(({ type, object_id }) => type === service.MAINTENANCE_TYPE.MAINTENANCE.v && object_id === device.id)!
  backend.store.field.forEach((field) => { field.must_fill = 2 })
  const openCheckSheet = () => phone.open('/packagePlanDevice/inspectionPoint/Edit', { infoScanItem: { infoScan: { device: { ...device, point_inspection_plan: plan } } } })
  const expectToast = (title: string) => waitUntil(() => expect(showToast).toHaveBeenCalledWith(expect.objectContaining({ title })))
  const countAbnormal = () => phone.text.match(/异常/g)?.length ?? 0

  openCheckSheet()
  await waitUntil(() => expect(phone.text).toContain('运行电流'))
  type(phone.top.dom.querySelector('wx-input')!, '25')
  await vi.waitFor(() => expect(countAbnormal()).toBe(1))
  backend.next('/point_inspection_record/add', { isDone: true, cut: true })
  tap(phone.top, '提交点检检查单')
  await expectToast('请求失败')

  openCheckSheet()
  await waitUntil(() => expect(countAbnormal()).toBe(1))
  await expectToast('上次的检查单已提交')
  await vi.waitFor(() => expect(countAbnormal()).toBe(0))
})
