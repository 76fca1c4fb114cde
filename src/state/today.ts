import dayjs from 'dayjs'
import { ref } from 'vue'
import { getChinaNow } from '@/utils/backendTime'
import { getSender } from './sender'

/** Returns the date on the phone and the date in China. */
const getDates = () => `${dayjs().format('YYYY-MM-DD')} ${getChinaNow().format('YYYY-MM-DD')}`
const shownDates = ref(getDates())

/**
 * Updates the date after midnight. Called every few minutes and when a page is shown. Does nothing on customer pages,
 * because lists on staff pages that are still open would reload, without the staff member's token.
 */
export function updateToday() {
  if (!getSender().isCustomer)
    shownDates.value = getDates()
}

/** Returns the current time. Templates, computed values and watchers that use it update when the date changes. */
export function today() {
  void shownDates.value
  return dayjs()
}

/** Like `today`, but in China time, which the backend uses. */
export function chinaToday() {
  void shownDates.value
  return getChinaNow()
}
