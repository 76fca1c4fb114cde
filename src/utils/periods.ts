import type dayjs from 'dayjs'
import { chinaNow } from './backendTime'

export type Period = 'day' | 'week' | 'month' | 'year'

const text = (day: dayjs.Dayjs) => day.format('YYYY-MM-DD')

/** Returns the first and last day of the current period in China. Weeks start on Monday. */
export function currentPeriod(period: Period, now = chinaNow()): [start: string, end: string] {
  if (period !== 'week')
    return [text(now.startOf(period)), text(now.endOf(period))]
  const monday = now.subtract((now.day() + 6) % 7, 'day')
  return [text(monday), text(monday.add(6, 'day'))]
}
