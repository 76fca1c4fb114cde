import { expect, it, vi } from 'vitest'
import { siteInfo } from '@/siteInfo'
import { showFormError } from '@/state/messages'
import { readCodeNumber, readDeviceQrId } from './code'

vi.mock('@/state/messages')

it.each([
  ['/#/d?qr_id=D1&qr_id=D2', 'D2', undefined],
  ['/#/d?id=1', undefined, '二维码参数错误'],
  ['/#/s?qr_id=S1', undefined, '这是一个产品二维码，无法绑定到设备。'],
])('reads the ID of a device\'s QR code, or shows an error: %s', (path, id, message) => {
  siteInfo.qrRoot = 'qr.example.test'
  vi.mocked(showFormError).mockClear()
  expect(readDeviceQrId(`https://qr.example.test${path}`, '绑定到')).toBe(id)
  expect(vi.mocked(showFormError).mock.calls[0]?.[0]).toBe(message)
})

it('reads numbers that contain spaces, and rejects other texts', () => {
  expect([' 10 05 ', '007', '00', '', '1e3', '-5', '1.5'].map(readCodeNumber)).toEqual([1005, 7, 0, 0, 0, 0, 0])
})
