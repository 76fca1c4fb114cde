import type { Dayjs } from 'dayjs'

const names = '日一二三四五六'

/** A day as the backend wants it here: without leading zeros. */
export const dayKey = (day: Dayjs) => day.format('YYYY-M-D')

/** The 60 days around today. */
export function daysAround(today: Dayjs) {
  return Array.from({ length: 60 }, (_, at) => {
    const day = today.add(at - 30, 'day')
    return { key: dayKey(day), weekday: names[day.day()], text: at === 30 ? '今' : day.date() }
  })
}
