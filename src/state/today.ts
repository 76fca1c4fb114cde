import dayjs from 'dayjs'
import { ref } from 'vue'
import { chinaNow } from '@/utils/backendTime'

const dayOfClock = () => `${dayjs().format('YYYY-MM-DD')} ${chinaNow().format('YYYY-MM-DD')}`
const shownOn = ref(dayOfClock())

/** A page is shown, perhaps after a night. */
export function renewToday() { shownOn.value = dayOfClock() }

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
