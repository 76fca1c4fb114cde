import { expect } from '../fixtures'
import { test } from './browser'

test('back navigation closes an open sheet, but not the form', async ({ iphone, address, backend }) => {
  await iphone.open(address)
  await iphone.type('请输入手机号', backend.account.mobile)
  await iphone.type('请输入密码', backend.account.password)
  await iphone.tap('我已阅读并同意')
  await iphone.tap('立即登录')
  await iphone.tap('合同订单')
  await iphone.tap('收款')
  await iphone.tap('请选择')
  await expect.poll(iphone.text).toContain('确定')
  await iphone.goBack()
  await expect.poll(iphone.text).not.toContain('确定')
  expect(await iphone.text()).toContain('保存')
})

test('a customer reports a fault with a photo and a region', async ({ iphone, address, backend }) => {
  await iphone.open(
    `${address}/#/packageSinglePage/FeedbackBySingle?pageType=single&enterpriseId=1&qrId=S1000&singleProductId=1&customerId=1`,
  )
  await iphone.type('请填写', '主轴异响')
  await expect.poll(iphone.text).toContain('江苏省-苏州市-昆山市')
  // Without a connection, the map page can't load. The app then offers a retry.
  await backend.close()
  await iphone.tap('地图定位')
  await expect.poll(iphone.text).toContain('点击重试')
  await backend.listen(Number(new URL(address).port))
  await iphone.tap('未能加载页面，点击重试')
  await expect.poll(iphone.text).toContain('确认选点')
  await iphone.goBack()
  await iphone.tap('江苏省-苏州市-昆山市')
  await iphone.tap('上海市')
  await iphone.tap('确定')
  await iphone.tap('添加附件')
  await iphone.upload('图片或视频', 'src/static/map/end.png')
  // Until the upload has finished, the field shows its progress here.
  await expect.poll(iphone.text).toMatch(/附件\s+end\.png/)
  await iphone.tap('保存')
  await expect.poll(iphone.text).toContain('稍后会跟您联系')
  expect(backend.store.feedback.at(-1))
    .toMatchObject({ content: '主轴异响', province_code: 310000, attachment_list: [{ original_name: 'end.png' }] })
})

test('opens a document in a new window', async ({ iphone, address }) => {
  await iphone.open(`${address}/#/packageGallery/Uploads`)
  await iphone.tap('维修手册.pdf')
  await expect.poll(iphone.windows).toHaveLength(2)
})
