import dayjs from 'dayjs'

/**
 * Offset of China's time zone in minutes. All times from the backend are in this time zone, so use `getChinaNow` for
 * dates that are compared with them or sent as filters.
 */
const chinaOffset = 8 * 60

/** How many ms the phone's clock is behind the actual time. Negative if it is ahead. */
export let clockOffset = 0
export const getBackendNow = () => Date.now() + clockOffset

/**
 * Corrects `clockOffset` with the date of a response. Differences of up to a minute are ignored, because they may come
 * from a slow connection.
 */
export function correctClock(responseDate = '') {
  const difference = Date.parse(responseDate) - getBackendNow()
  if (Math.abs(difference) > 60_000)
    clockOffset += difference
}

/** Formats a time like the backend: in China's time zone, even if the phone is in another one. */
export function formatChinaTime(timestamp = getBackendNow()) {
  return new Date(timestamp + chinaOffset * 60_000).toISOString().slice(0, 19).replace('T', ' ')
}
export const getChinaNow = () => dayjs(formatChinaTime())

/** Converts a time from the backend to the phone's time zone. */
export function parseChinaTime(time: string) {
  const localTime = dayjs(time.replace(/-/g, '/'))
  return localTime.add(localTime.utcOffset() - chinaOffset, 'minute')
}
