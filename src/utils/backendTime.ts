import dayjs from 'dayjs'

/** The backend speaks China's time, without a zone. What is compared with its times, or asks for records by them, follows this clock; what somebody plans follows that of their phone. */
const east = 8 * 60

/** How far the phone's own clock is behind. */
export let behind = 0
export const backendNow = () => Date.now() + behind

/** Every answer tells what time it is. Within a minute the line may have been slow. */
export function learnTime(date = '') {
  const distance = Date.parse(date) - backendNow()
  if (Math.abs(distance) > 60_000)
    behind += distance
}

/** The moment as clocks in China show it, wherever the phone is. */
export const chinaTime = (moment = backendNow()) => new Date(moment + east * 60_000).toISOString().slice(0, 19).replace('T', ' ')
export const chinaNow = () => dayjs(chinaTime())

/** The moment that a time of the backend means. */
export function fromChina(time: string) {
  const there = dayjs(time.replace(/-/g, '/'))
  return there.add(there.utcOffset() - east, 'minute')
}
