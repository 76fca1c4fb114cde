import { expect, it } from 'vitest'
import { createAddressCallout, getReminderText, getTypeName } from './follow'

it('splits an address into lines of 16 characters', () => {
  const lines = (length: number) => createAddressCallout('路'.repeat(length))!.content.split('\n').map(line => line.length)
  expect([lines(16), lines(33)]).toEqual([[16], [16, 16, 1]])
})

it.each([
  ['2026-03-12 10:00', '将在2026-03-12 ( 星期四 ) 上午09点提醒您跟单'],
  ['2026-03-13 00:30', '将在2026-03-12 ( 星期四 ) 晚上11点提醒您跟单'],
])('says that the reminder comes one hour before the follow-up at %s', (time, text) => {
  expect(getReminderText(time)).toBe(text)
})

it('returns the name of each follow-up type, and "无" for unknown types', () => {
  expect([1, 2, 3, 4, undefined].map(getTypeName)).toEqual(['上门跟单', '电话跟单', '网络跟单', '无', '无'])
})
