import process from 'node:process'
import dayjs from 'dayjs'

// Like the real one it speaks China's time, wherever it runs.
process.env.TZ = 'Asia/Shanghai'

export const timeText = (time: dayjs.ConfigType) => dayjs(time).format('YYYY-MM-DD HH:mm:ss')
export const dayText = (time: dayjs.ConfigType) => dayjs(time).format('YYYY-MM-DD')

/** What is planned for later today has been done by now, or not at all. */
export const doneText = (time: string) => timeText(Math.min(dayjs(time).valueOf(), Date.now()))

/** Times for the first records, counted back from today, so that the lists never look old. */
export const daysAgo = (days: number, time = '09:30') => doneText(`${dayText(dayjs().subtract(days, 'day'))} ${time}`)
export const dayAgo = (days: number) => dayText(dayjs().subtract(days, 'day'))
export const daysSince = (day: string) => dayjs().startOf('day').diff(day, 'day')
export const secondsBetween = (from: string, to: string) => dayjs(to).diff(from, 'second')

/** A length of time in words, to the minute. */
export function durationText(seconds: number) {
  const minutes = Math.floor(seconds / 60)
  const parts = [[Math.floor(minutes / 1440), '天'], [Math.floor(minutes / 60) % 24, '时'], [minutes % 60, '分']]
  return parts.filter(([number]) => number).map(part => part.join('')).join('') || '不到1分'
}

export const hoursAgo = (hours: number) => timeText(dayjs().subtract(hours, 'hour'))
