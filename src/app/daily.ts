import dayjs from 'dayjs'
import { read, write } from '@/host/storage'

/** Whether a question that may come once a day is due. Asking counts, whatever comes of it. */
export function oncePerDay(key: 'hasSubscribe' | 'hasWechat') {
  if ((read<{ time: number }>(key)?.time ?? 0) > Date.now())
    return false
  write(key, { time: dayjs().add(1, 'day').valueOf() })
  return true
}

type Reminder = 'no_reminder_today' | 'localDate'
const today = () => dayjs().format('YYYYMMDD')

/** Reminders that the user does not want to see again today. */
export const isSilenced = (reminder: Reminder) => read(reminder) === today()
export const silence = (reminder: Reminder) => write(reminder, today())
