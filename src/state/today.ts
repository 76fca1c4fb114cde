import dayjs from 'dayjs'
import { ref } from 'vue'
import { getChinaNow } from '@/utils/backendTime'
import { getSender } from './sender'

const getDates = () => `${dayjs().format('YYYY-MM-DD')} ${getChinaNow().format('YYYY-MM-DD')}`
const shownDates = ref(getDates())

/**
 * Updates the date after midnight. Called when a page is shown. Skipped on customer pages, because lists of staff
 * pages below would reload with the customer's identity.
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
