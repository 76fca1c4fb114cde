import { computed, onUnmounted, ref } from 'vue'
import { trackLoading } from '@/state/pendingActions'

/** Seconds until the user can request another code. */
const interval = 60

/** Lets the user request one text message code per minute. If `send` fails, they can retry immediately. */
export function useSmsCountdown(send: () => Promise<unknown>) {
  const secondsLeft = ref(interval)
  const isRequesting = ref(false)
  const isCounting = ref(false)
  const canEnterCode = ref(false)
  // End time instead of a counter, because timers pause while the app is in the background.
  let endsAt = 0
  let timer: ReturnType<typeof setInterval> | undefined

  /** Ends the countdown, so that the next code can be requested immediately. */
  function reset() {
    clearInterval(timer)
    secondsLeft.value = interval
    isCounting.value = false
  }

  function tick() {
    secondsLeft.value = Math.round((endsAt - Date.now()) / 1000)
    // If more seconds are left than at the start, the phone's clock was set back.
    if (secondsLeft.value <= 0 || secondsLeft.value > interval)
      reset()
  }

  async function request() {
    if (isRequesting.value || isCounting.value)
      return
    isRequesting.value = true
    try {
      await trackLoading(send)
      canEnterCode.value = true
      isCounting.value = true
      endsAt = Date.now() + interval * 1000
      timer = setInterval(tick, 1000)
    }
    catch {
      // The request has already shown the error.
      canEnterCode.value = false
    }
    isRequesting.value = false
  }

  onUnmounted(() => clearInterval(timer))
  return { secondsLeft, isCounting, canEnterCode, canRequest: computed(() => !isRequesting.value && !isCounting.value), request, reset }
}
