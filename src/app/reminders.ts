import dayjs from 'dayjs'
import { read, write } from '@/host/storage'

/**
 * Whether the user can be asked now to follow the official WeChat account ("hasSubscribe") or to link their own WeChat
 * account ("hasWechat"). If so, also blocks the question for the next 24 hours.
 */
export function canAskToday(key: 'hasSubscribe' | 'hasWechat') {
  if ((read<{ time: number }>(key)?.time ?? 0) > Date.now())
    return false
  write(key, { time: dayjs().add(1, 'day').valueOf() })
  return true
}

/** Storage keys of the reminders on the home page: an outdated mini program, and goods that are low in stock. */
type Reminder = 'no_reminder_today' | 'localDate'
const formatToday = () => dayjs().format('YYYYMMDD')

/** Whether the user has closed the reminder today. */
export const isHiddenToday = (reminder: Reminder) => read(reminder) === formatToday()
export const hideForToday = (reminder: Reminder) => write(reminder, formatToday())
