import dayjs from 'dayjs'
import relativeTime from 'dayjs/plugin/relativeTime'
import 'dayjs/locale/zh-cn'
import { getBackendNow, parseChinaTime } from './backendTime'

dayjs.extend(relativeTime)

/** Returns how long ago a time was, for example "2 小时前". */
export const fromNow = (time?: string) => time ? parseChinaTime(time).locale('zh-cn').from(getBackendNow()) : ''

/** Like `fromNow`, but times that are more than a year ago are returned unchanged. */
export function fromNowWithinYear(time?: string) {
  return time && dayjs(getBackendNow()).diff(parseChinaTime(time), 'year', true) < 1 ? fromNow(time) : time
}
