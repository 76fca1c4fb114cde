import { expect, it, vi } from 'vitest'
import { service } from '../../src/enums/service'
import { startWeChat, waitUntil } from './wechat'
import { tap, type } from './simulate'

/** Opens the app. Returns functions that open the spot check of a device, and wait for a message. */
async function startSpotCheck(wxFunctions: object) {
  const showToast = vi.fn(({ complete }) => complete?.())
  const phone = await startWeChat({ showToast, ...wxFunctions })
  phone.signIn()
  const { store } = phone.backend
  const [device] = store.device
  const plan = store.point_inspection_plan.find(({ type, object_id }) =>
    type === service.MAINTENANCE_TYPE.MAINTENANCE.v && object_id === device.id)!
  store.field.forEach((field) => { field.must_fill = 2 })
  return {
    phone,
    openCheckSheet: () => phone.open('/packagePlanDevice/inspectionPoint/Edit', {
      infoScanItem: { infoScan: { device: { ...device, point_inspection_plan: plan } } },
    }),
    expectToast: (title: string) => waitUntil(() => expect(showToast).toHaveBeenCalledWith(expect.objectContaining({ title }))),
  }
}

it('starts the next check sheet without old values and results if the user doesn\'t continue the previous one', async () => {
  const { phone, openCheckSheet, expectToast } = await startSpotCheck({
    getNetworkType: ({ success }: any) => success({ networkType: 'wifi' }),
  })
  const { backend } = phone
  const countAbnormal = () => phone.text.match(/异常/g)?.length ?? 0

  openCheckSheet()
  await waitUntil(() => expect(phone.text).toContain('运行电流'))
  type(phone.top.dom.querySelector('wx-input')!, '25')
  await vi.waitFor(() => expect(countAbnormal()).toBe(1))
  backend.next('/point_inspection_record/add', { isDone: true, cut: true })
  tap(phone.top, '提交点检检查单')
  await expectToast('请求失败')

  openCheckSheet()
  await waitUntil(() => tap(phone.top, '继续填写'))
  await waitUntil(() => expect(countAbnormal()).toBe(1))
  openCheckSheet()
  await waitUntil(() => tap(phone.top, '填写新的'))
  await waitUntil(() => expect(phone.text).toContain('运行电流'))
  expect(countAbnormal()).toBe(0)
})

it('keeps a check sheet with its videos as a draft if the user leaves the page too early', async () => {
  let networkType = 'none'
  const saveFile = vi.fn(({ tempFilePath, success }) => success({ savedFilePath: tempFilePath.replace('tmp', 'store') }))
  const removeSavedFile = vi.fn()
  const uploadTask = { onProgressUpdate() {}, abort: vi.fn() }
  const uploadFile = vi.fn((_: any) => uploadTask)
  const uploaded = { statusCode: 200, data: '{"success":true,"data":{"url":"/1.mp4","full_url":"https://example.test/1.mp4"}}' }
  const { phone, openCheckSheet, expectToast } = await startSpotCheck({
    uploadFile,
    removeSavedFile,
    getNetworkType: ({ success }: any) => success({ networkType }),
    chooseMedia: async () => ({ tempFiles: [{ tempFilePath: `wxfile://tmp_${Math.random()}.mp4`, size: 9, fileType: 'video' }] }),
    getFileSystemManager: () => ({ readdir() {}, saveFile }),
  })
  const { point_inspection_record: records } = phone.backend.store
  const recordCount = records.length
  async function takeOfflineVideo() {
    networkType = 'none'
    await waitUntil(() => tap(phone.top, '添加附件'))
    await waitUntil(() => tap(phone.top, '图片或视频'))
    await waitUntil(() => expect(phone.text).toContain('待上传'))
    networkType = 'wifi'
  }
  phone.open('/packageGallery/Portal')

  openCheckSheet()
  await takeOfflineVideo()
  uploadFile.mockImplementationOnce(({ success }) => {
    success(uploaded)
    return { ...uploadTask, abort: vi.fn() }
  })
  phone.backend.next('/point_inspection_record/add', { delay: 300, envelope: { success: false, msg: '计划已停用' } })
  tap(phone.top, '提交点检检查单')
  await waitUntil(() => expect(phone.backend.calls.at(-1)!.path).toBe('/point_inspection_record/add'))
  wx.navigateBack({ delta: 1 })
  await expectToast('计划已停用')

  openCheckSheet()
  await waitUntil(() => tap(phone.top, '继续填写'))
  await waitUntil(() => expect(phone.text).toContain('拍摄视频.mp4'))
  await takeOfflineVideo()
  tap(phone.top, '提交点检检查单')
  await waitUntil(() => expect(uploadFile).toHaveBeenCalledTimes(2))
  wx.navigateBack({ delta: 1 })
  await expectToast('已离开页面，检查单未提交，已暂存在本机')
  expect(uploadTask.abort).toHaveBeenCalledOnce()
  expect(records).toHaveLength(recordCount)

  openCheckSheet()
  await waitUntil(() => tap(phone.top, '继续填写'))
  await waitUntil(() => expect(phone.text).toContain('待上传'))
  tap(phone.top, '添加附件')
  await waitUntil(() => tap(phone.top, '图片或视频'))
  await waitUntil(() => expect(uploadFile).toHaveBeenCalledTimes(3))
  saveFile.mockImplementation(() => {})
  tap(phone.top, '暂存')
  await waitUntil(() => expect(saveFile).toHaveBeenCalledTimes(3))
  wx.navigateBack({ delta: 1 })
  await expectToast('已离开页面，未传完的文件未暂存')
  saveFile.mock.calls[2][0].success({ savedFilePath: 'wxfile://store_3.mp4' })
  openCheckSheet()
  await waitUntil(() => tap(phone.top, '继续填写'))
  await waitUntil(() => expect(phone.text).toContain('待上传'))
  expect(removeSavedFile).not.toHaveBeenCalled()
})
