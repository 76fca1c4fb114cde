import { computed, onUnmounted, ref } from 'vue'
import { trackLoading } from '@/state/pendingActions'

/** Seconds between two codes. */
const interval = 60

/** Lets the user request one text message code per minute. If `send` fails, they can retry immediately. */
export function useSmsCountdown(send: () => Promise<unknown>) {
  /** Seconds until the next code can be requested. */
  const second = ref(interval)
  const sending = ref(false)
  const counting = ref(false)
  /** Whether a code has been sent, so that the user can enter it. */
  const codeEnabled = ref(false)
  // End time instead of a counter, because timers pause while the app is in the background.
  let endsAt = 0
  let timer: ReturnType<typeof setInterval> | undefined

  /** Ends the countdown, so that the next code can be requested immediately. */
  function reset() {
    clearInterval(timer)
    second.value = interval
    counting.value = false
  }

  function tick() {
    second.value = Math.round((endsAt - Date.now()) / 1000)
    // More than the interval means that the phone's clock was set back.
    if (second.value <= 0 || second.value > interval)
      reset()
  }

  async function request() {
    if (sending.value || counting.value)
      return
    sending.value = true
    try {
      await trackLoading(send)
      codeEnabled.value = true
      counting.value = true
      endsAt = Date.now() + interval * 1000
      timer = setInterval(tick, 1000)
    }
    catch {
      // The request has already shown the error.
      codeEnabled.value = false
    }
    sending.value = false
  }

  onUnmounted(() => clearInterval(timer))
  return { second, counting, codeEnabled, ready: computed(() => !sending.value && !counting.value), request, reset }
}
