import { expect, it } from 'vitest'
import { getBillId, parseDeviceCode } from './qrCodes'

it('parses the QR codes of devices and products, omits the type if a code fits both, and ignores others', () => {
  const codes: Record<string, ReturnType<typeof parseDeviceCode>> = {
    'https://qr.example.test/#/d?i=A1': { type: 'd', qr_id: 'A1' },
    'https://qr.example.test/#/s?i=B2=x': { type: 's', qr_id: 'B2' },
    'https://qr.example.test/#/s?x=C3#/d?': { type: 's', qr_id: 'C3#/d?' },
    'https://qr.example.test/#/d?/s?i=D4': { qr_id: 'D4' },
    'https://qr.example.test/d?i=A1': undefined,
    'https://qr.example.test/#/x?i=A1': undefined,
    'https://qr.example.test/#/d?': undefined,
  }
  for (const [text, code] of Object.entries(codes))
    expect(parseDeviceCode(text), text).toEqual(code)
})

it('encodes the ID of a production order, so that special characters in it can\'t change the URL of the page', () => {
  expect(getBillId('https://bill.example.test/p?i=1&i=2')).toBe('2')
  expect(getBillId('https://bill.example.test/p?i=1#/../evil')).toBe('1%23%2F..%2Fevil')
  expect(getBillId('https://bill.example.test/p?id=1')).toBe('')
})
