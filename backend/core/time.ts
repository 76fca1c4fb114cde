import dayjs from 'dayjs'

export const timeText = (time: dayjs.ConfigType) => dayjs(time).format('YYYY-MM-DD HH:mm:ss')
export const dayText = (time: dayjs.ConfigType) => dayjs(time).format('YYYY-MM-DD')

/** Times for the first records, counted back from today, so that the lists never look old. */
export const daysAgo = (days: number, time = '09:30') => timeText(`${dayText(dayjs().subtract(days, 'day'))} ${time}`)
export const dayAgo = (days: number) => dayText(dayjs().subtract(days, 'day'))
export const hoursAgo = (hours: number) => timeText(dayjs().subtract(hours, 'hour'))
