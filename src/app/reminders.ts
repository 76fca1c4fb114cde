import dayjs from 'dayjs'
import { read, write } from '@/host/storage'

/**
 * Blocks a question for the next 24 hours: to follow the official WeChat account ("hasSubscribe") or to link the user's
 * own WeChat account ("hasWechat"). Returns false if it is already blocked.
 */
export function markAsAsked(key: 'hasSubscribe' | 'hasWechat') {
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
