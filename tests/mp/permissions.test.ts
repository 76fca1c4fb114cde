import { expect, it, vi } from 'vitest'
import { formatAddress } from '../../src/utils/text'
import { emitEvent, tap } from './simulate'
import { startWeChat, waitUntil } from './wechat'

it('offers the settings to users who have denied access to their position or album', async () => {
  const openSetting = vi.fn()
  const phone = await startWeChat({
    getSetting: ({ success }: any) => success({ authSetting: { 'scope.userLocation': false } }),
    downloadFile({ success }: any) {
      success({ statusCode: 200, tempFilePath: '/1.png' })
      return { onProgressUpdate() {} }
    },
    saveImageToPhotosAlbum: ({ fail }: any) => fail({ errMsg: 'saveImageToPhotosAlbum:fail auth deny' }),
    openSetting,
  })
  phone.signIn()
  const { store } = phone.backend
  const address = store.address.find(({ customer_id }) => customer_id === 24)!
  phone.open('/packageCRM/customer/Detail?id=24')
  await waitUntil(() => tap(phone.top, '地址(1)'))
  await waitUntil(() => tap(phone.top, '校准地址'))
  await waitUntil(() => expect(phone.text).toMatch(/请选择校准的地址.*江苏省/))
  tap(phone.top, formatAddress(address.full_address))
  tap(phone.top, '确认')
  await waitUntil(() => expect(phone.text).toContain('需要定位权限'))
  tap(phone.top, '设置')
  // The simulator triggers the tap now. WeChat doesn't open the settings later.
  await Promise.resolve()
  expect(openSetting).toHaveBeenCalledTimes(1)

  phone.open('/packageSetting/CustomerService')
  await waitUntil(() => expect(phone.text).toContain('顾晓晨'))
  const [,, qrCode] = phone.top.dom.querySelectorAll('wx-image')
  emitEvent(qrCode, 'longpress', {})
  await waitUntil(() => expect(phone.text).toContain('需要相册权限'))
})
