import { expect, test } from './fixtures'

test('keeps an offline check sheet as a draft until it is submitted, and deletes photos without a draft', async ({ phone, backend, page }) => {
  const { store } = backend
  const { point_inspection_record: records, field: fields, device: devices, file: files } = store
  const recordCount = records.length
  // Without codes, the drafts of both devices have the same `moduleName`. Only `objectId` tells them apart.
  devices.slice(0, 2).forEach((device) => { device.code = '' })
  fields.push({
    ...fields.find(({ label }) => label === '附件')!,
    id: 901,
    name: 'e___901',
    label: '参照设备',
    type: 'association_object',
    data: '{"module":"device"}',
  })

  const openCheckSheet = async (qrId: string) => {
    await phone.answer({ scan: `https://qr.example.test/#/d?i=${qrId}` })
    await phone.tap('维保/点检')
    await phone.waitForRoute('packagePlanDevice/inspectionPoint/InspectionScanDetail')
    await phone.tap('点检任务')
    await phone.waitForRoute('packagePlanDevice/inspectionPoint/Edit')
  }

  const takePhotoOffline = async () => {
    await phone.answer({ offline: true })
    await phone.field('现场照片').getByText('添加附件').tap()
    await phone.tap('拍照')
    await expect(phone.field('现场照片').getByText('待上传')).toBeVisible()
  }
  const countStoredFiles = () =>
    page.evaluate(() => window.device.getState().files.filter(([path]: string[]) => path.includes('save')).length)

  await openCheckSheet('D1000')
  // With a font size of 150%, the whole text of the button has to be visible.
  await phone.top.locator('html').evaluate(({ style }) => style.setProperty('-webkit-text-size-adjust', '150%'))
  const [lines, overflow] = await phone.find('提交点检检查单').evaluate((button) => {
    const range = document.createRange()
    range.selectNodeContents(button)
    return [range.getClientRects().length, button.scrollWidth - button.clientWidth]
  })
  expect([lines, overflow]).toEqual([1, 0])
  await phone.fill('运行电流', '25')
  await phone.field('参照设备').getByText('请选择').tap()
  await phone.waitForRoute('packageSelector/AssociationObjectSelector')
  await phone.tap('SB0029 | 3 号桥式起重机')
  await phone.waitForRoute('packagePlanDevice/inspectionPoint/Edit')
  await takePhotoOffline()
  await phone.field('外观与安全防护').getByText('请选择').tap()
  await phone.choose('完好')
  await phone.tap('提交点检检查单')
  await expect(page.getByText(/当前没有网络.*暂存/)).toBeVisible()
  await phone.answer({ storageFull: true })
  await phone.tap('暂存')
  await expect(page.getByText('暂存失败，本机存储空间不足')).toBeVisible()
  await phone.answer({ storageFull: false })
  await phone.tap('暂存')
  await expect(page.getByText('暂存成功')).toBeVisible()

  // The user closes the app without saving the check sheet of another device.
  await phone.back()
  await phone.answer({ offline: false })
  await phone.back()
  await openCheckSheet('D1001')
  await takePhotoOffline()
  expect(await countStoredFiles()).toBe(2)

  await phone.restart()
  await phone.waitForRoute('pages/Index')
  await expect.poll(countStoredFiles, 'deletes the photo of a form without a draft').toBe(1)
  await openCheckSheet('D1001')
  await expect(phone.field('运行电流').locator('input')).toHaveValue('')
  await takePhotoOffline()
  expect(await countStoredFiles()).toBe(2)
  await phone.back()
  await expect.poll(countStoredFiles).toBe(1)
  await phone.answer({ offline: false })
  await phone.back()

  await openCheckSheet('D1000')
  await expect(phone.field('运行电流').locator('input')).toHaveValue('25')
  // The user closes the app while the check sheet is being submitted. The draft has to be there after the restart.
  backend.next('/point_inspection_record/add', { delay: 5000, cut: true })
  await phone.tap('提交点检检查单')
  await expect.poll(() => backend.calls.some(({ path }) => path === '/point_inspection_record/add')).toBe(true)
  await phone.restart()
  await phone.waitForRoute('pages/Index')
  await openCheckSheet('D1000')
  await phone.tap('继续填写')
  await expect(phone.find('SB0029 | 3 号桥式起重机')).toBeVisible()
  await phone.tap('提交点检检查单')
  await phone.waitForRoute('packagePlanDevice/inspectionPoint/TaskRecord')
  expect(records).toHaveLength(recordCount + 1)
  expect(records[recordCount]).toMatchObject({ device_id: 1 })
  expect(files).toHaveLength(1)
  expect(JSON.stringify(records[recordCount].fieldValueList)).toContain(files[0].path)
  expect(records[recordCount].fieldValueList.find(({ field_name }) => field_name === 'e___901')?.association_data?.id).toBe(29)
  expect(await countStoredFiles()).toBe(0)
})
