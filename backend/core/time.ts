import process from 'node:process'
import dayjs from 'dayjs'

// Uses China's time zone, like the production backend.
process.env.TZ = 'Asia/Shanghai'

export const formatTime = (time: dayjs.ConfigType) => dayjs(time).format('YYYY-MM-DD HH:mm:ss')
export const formatDay = (time: dayjs.ConfigType) => dayjs(time).format('YYYY-MM-DD')

/** Formats a time. Replaces a future time with the current time, so that no demo record is from the future. */
export const formatPastTime = (time: string) => formatTime(Math.min(dayjs(time).valueOf(), Date.now()))

/** Returns `time` on the day that was `days` days ago, so that the demo records are always recent. */
export const timeDaysAgo = (days: number, time = '09:30') => formatPastTime(`${formatDay(dayjs().subtract(days, 'day'))} ${time}`)
export const dateDaysAgo = (days: number) => formatDay(dayjs().subtract(days, 'day'))
export const daysSince = (day: string) => dayjs().startOf('day').diff(day, 'day')
export const secondsBetween = (from: string, to: string) => dayjs(to).diff(from, 'second')

/** Formats a duration in days, hours and minutes. */
export function formatDuration(seconds: number) {
  const minutes = Math.floor(seconds / 60)
  const parts = [[Math.floor(minutes / 1440), '天'], [Math.floor(minutes / 60) % 24, '时'], [minutes % 60, '分']]
  return parts.filter(([number]) => number).map(part => part.join('')).join('') || '不到1分'
}

export const timeHoursAgo = (hours: number) => formatTime(dayjs().subtract(hours, 'hour'))
