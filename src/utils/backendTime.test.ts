import process from 'node:process'
import { afterEach, expect, it, vi } from 'vitest'
import { getReminderText } from '@/packageCRM/follow/follow'
import { correctClock, formatChinaTime, getBackendNow } from './backendTime'
import { getCurrentPeriod } from './periods'
import { fromNow } from './relativeTime'

afterEach(() => {
  vi.useRealTimers()
  correctClock(new Date().toUTCString())
  process.env.TZ = 'Asia/Shanghai'
})

it.each([
  ['Asia/Shanghai', '2026-12-26 上午09点'],
  ['America/Los_Angeles', '2026-12-25 下午05点'],
  ['Australia/Sydney', '2026-12-26 中午12点'],
])('uses the time zone of the backend for records, and that of the phone for reminders, in %s', (zone, reminder) => {
  process.env.TZ = zone
  vi.useFakeTimers({ now: Date.UTC(2026, 11, 25, 20, 1, 2) })
  expect(formatChinaTime()).toBe('2026-12-26 04:01:02')
  expect(getCurrentPeriod('day')).toEqual(['2026-12-26', '2026-12-26'])
  expect(fromNow('2026-12-26 02:01:02')).toBe('2 小时前')
  expect(getReminderText('2026-12-26 10:00:00').replace(/ \(.*?\)/, '')).toBe(`将在${reminder}提醒您跟单`)
})

it('corrects the time with the date of responses, but ignores small differences', () => {
  vi.useFakeTimers({ now: Date.UTC(2026, 0, 1) })
  for (const [responseDate, offset] of [
    ['Wed, 31 Dec 2025 23:59:30 GMT', 0],
    ['Thu, 01 Jan 2026 02:00:00 GMT', 2 * 3_600_000],
    ['', 2 * 3_600_000],
    ['Thu, 01 Jan 2026 00:00:00 GMT', 0],
  ] as const) {
    correctClock(responseDate)
    expect(getBackendNow() - Date.now()).toBe(offset)
  }
})
