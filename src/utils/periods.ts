import type dayjs from 'dayjs'
import { getChinaNow } from './backendTime'

export type Period = 'day' | 'week' | 'month' | 'year'

const formatDay = (day: dayjs.Dayjs) => day.format('YYYY-MM-DD')

/** Returns the first and last day of the current period in China. Weeks start on Monday. */
export function getCurrentPeriod(period: Period, now = getChinaNow()): [start: string, end: string] {
  if (period !== 'week')
    return [formatDay(now.startOf(period)), formatDay(now.endOf(period))]
  const monday = now.subtract((now.day() + 6) % 7, 'day')
  return [formatDay(monday), formatDay(monday.add(6, 'day'))]
}
