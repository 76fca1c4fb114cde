import type { Dayjs } from 'dayjs'

const names = '日一二三四五六'

/** Formats a day for requests. The backend expects it without leading zeros. */
export const dayKey = (day: Dayjs) => day.format('YYYY-M-D')

/** Returns the 30 days before today, today, and the 29 days after it. */
export function daysAround(today: Dayjs) {
  return Array.from({ length: 60 }, (_, at) => {
    const day = today.add(at - 30, 'day')
    return { key: dayKey(day), weekday: names[day.day()], text: at === 30 ? '今' : day.date() }
  })
}
