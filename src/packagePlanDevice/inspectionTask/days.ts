import type { Dayjs } from 'dayjs'

const weekdayNames = '日一二三四五六'

/** Formats a day for requests, such as "2026-3-5". */
export const formatDay = (day: Dayjs) => day.format('YYYY-M-D')

/** Returns the 30 days before today, today, and the 29 days after it. */
export function getDaysAround(today: Dayjs) {
  return Array.from({ length: 60 }, (_, index) => {
    const day = today.add(index - 30, 'day')
    return { key: formatDay(day), weekday: weekdayNames[day.day()], text: index === 30 ? '今' : day.date() }
  })
}
