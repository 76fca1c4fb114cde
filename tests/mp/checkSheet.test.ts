import { expect, it, vi } from 'vitest'
import { startPhone, waitUntil } from './wechat'
import { tap, type } from './simulate'

it('clears a check sheet if it turns out that it was recorded', async () => {
  const showToast = vi.fn(({ complete }) => complete?.())
  const phone = await startPhone({ showToast, getNetworkType: ({ success }: any) => success({ networkType: 'wifi' }) })
  phone.signIn()
  const { backend } = phone
  const [device] = backend.store.device
  const plan = backend.store.point_inspection_plan.find(({ type, object_id }) => type === 1 && object_id === device.id)!
  backend.store.field.forEach((item) => { item.must_fill = 2 })
  const openSheet = () => phone.open('/packagePlanDevice/inspectionPoint/Edit', { infoScanItem: { infoScan: { device: { ...device, point_inspection_plan: plan } } } })
  const expectToast = (title: string) => waitUntil(() => expect(showToast).toHaveBeenCalledWith(expect.objectContaining({ title })))
  const countAbnormal = () => phone.text.match(/异常/g)?.length ?? 0

  openSheet()
  await waitUntil(() => expect(phone.text).toContain('运行电流'))
  type(phone.top.dom.querySelector('wx-input')!, '25')
  await vi.waitFor(() => expect(countAbnormal()).toBe(1))
  backend.next('/point_inspection_record/add', { isDone: true, cut: true })
  tap(phone.top, '提交点检检查单')
  await expectToast('请求失败')

  openSheet()
  await waitUntil(() => expect(countAbnormal()).toBe(1))
  await expectToast('上次的检查单已提交')
  await vi.waitFor(() => expect(countAbnormal()).toBe(0))
})
