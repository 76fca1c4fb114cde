import dayjs from 'dayjs'
import { expect, it } from 'vitest'
import { getCurrentPeriod } from './periods'

it.each([
  ['day', '2024-03-03', ['2024-03-03', '2024-03-03']],
  ['week', '2024-03-03', ['2024-02-26', '2024-03-03']],
  ['week', '2024-03-04', ['2024-03-04', '2024-03-10']],
  ['month', '2024-02-29', ['2024-02-01', '2024-02-29']],
  ['year', '2024-02-29', ['2024-01-01', '2024-12-31']],
] as const)('returns the first and last day of the %s of %s', (period, now, days) => {
  expect(getCurrentPeriod(period, dayjs(`${now} 23:59`))).toEqual(days)
})
