import dayjs from 'dayjs'
import relativeTime from 'dayjs/plugin/relativeTime'
import 'dayjs/locale/zh-cn'
import { backendNow, fromChina } from './backendTime'

dayjs.extend(relativeTime)

/** How long ago a moment was, in words. */
export const fromNow = (time?: string) => time ? fromChina(time).locale('zh-cn').from(backendNow()) : ''

/** A moment of the last year in words, an earlier one as it stands. */
export const recently = (time?: string) => time && dayjs(backendNow()).diff(fromChina(time), 'year', true) < 1 ? fromNow(time) : time
