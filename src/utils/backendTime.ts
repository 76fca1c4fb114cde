import dayjs from 'dayjs'

/**
 * Offset of China's time zone in minutes. All times from the backend are in this time zone, so use `chinaNow` for dates
 * that are compared with them or sent as filters.
 */
const east = 8 * 60

/** How many ms the phone's clock is behind the actual time. Negative if it is ahead. */
export let behind = 0
export const backendNow = () => Date.now() + behind

/**
 * Corrects `behind` with the date of a response. Differences of up to a minute are ignored, because they may come from
 * a slow connection.
 */
export function learnTime(date = '') {
  const distance = Date.parse(date) - backendNow()
  if (Math.abs(distance) > 60_000)
    behind += distance
}

/** Formats a time like the backend: in China's time zone, even if the phone is in another one. */
export const chinaTime = (moment = backendNow()) => new Date(moment + east * 60_000).toISOString().slice(0, 19).replace('T', ' ')
export const chinaNow = () => dayjs(chinaTime())

/** Converts a time from the backend to the phone's time zone. */
export function fromChina(time: string) {
  const there = dayjs(time.replace(/-/g, '/'))
  return there.add(there.utcOffset() - east, 'minute')
}
