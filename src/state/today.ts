import dayjs from 'dayjs'
import { ref } from 'vue'
import { chinaNow } from '@/utils/backendTime'
import { sender } from './sender'

const currentDay = () => `${dayjs().format('YYYY-MM-DD')} ${chinaNow().format('YYYY-MM-DD')}`
const shownDay = ref(currentDay())

/**
 * Updates the date after midnight. Called when a page is shown. Skipped on customer pages, because lists of staff
 * pages below would reload with the customer's identity.
 */
export function updateToday() {
  if (!sender().isCustomer)
    shownDay.value = currentDay()
}

/** Returns the current time. Templates, computed values and watchers that use it update when the date changes. */
export function today() {
  void shownDay.value
  return dayjs()
}

/** Like `today`, but in China time, which the backend uses. */
export function chinaToday() {
  void shownDay.value
  return chinaNow()
}
