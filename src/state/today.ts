import dayjs from 'dayjs'
import { ref } from 'vue'
import { chinaNow } from '@/utils/backendTime'
import { sender } from './sender'

const dayOfClock = () => `${dayjs().format('YYYY-MM-DD')} ${chinaNow().format('YYYY-MM-DD')}`
const shownOn = ref(dayOfClock())

/**
 * A page is shown, perhaps after a night, or over midnight. Lists below a customer's page would ask for the new day as that
 * customer: they wait until somebody comes back to them.
 */
export function renewToday() {
  if (!sender().isCustomer)
    shownOn.value = dayOfClock()
}

/** The current moment. What templates, computed values and watchers make of it is made anew when the app is shown on another day. */
export function today() {
  void shownOn.value
  return dayjs()
}

/** The same by the clock that records follow. */
export function chinaToday() {
  void shownOn.value
  return chinaNow()
}
