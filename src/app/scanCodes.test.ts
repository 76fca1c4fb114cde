import { expect, it, vi } from 'vitest'
import { confirmScanCode, readLaunchCode } from './scanCodes'

it.each([
  ['https://qr.example.test/s?i=1', true],
  ['qr.example.test/d?i=1', true],
  ['https://qr.example.test:8443/s?i=1', true],
  ['https://qr.example.test:8443@evil.example/s?i=1', false],
  ['https://evil.example/?x=qr.example.test', false],
  ['https://qr.example.test.evil.example/s?i=1', false],
  ['hello', false],
])('checks whether %s is from a QR code of this system', (text, isOwn) => {
  const showToast = vi.fn()
  Object.assign(uni, { showToast })
  expect(confirmScanCode(text)).toBe(isOwn)
  expect(showToast).toHaveBeenCalledTimes(isOwn ? 0 : 1)
})

it.each(['https://qr.example.test/#/s?qr_id=S1000\n', encodeURIComponent('https://qr.example.test/#/s?qr_id=S1000 ')])('ignores whitespace at the end of the code %j', (q) => {
  expect(readLaunchCode(q, 'qr_id')?.('qr_id')).toBe('S1000')
})
