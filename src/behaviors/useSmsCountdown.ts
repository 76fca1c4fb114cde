import { computed, onUnmounted, ref } from 'vue'
import { tappedFor } from '@/state/running'

const start = 60

/**
 * A text message code can be asked for once a minute. `send` asks for it; when it fails, it may be asked for at once.
 */
export function useSmsCountdown(send: () => Promise<unknown>) {
  const second = ref(start)
  const sending = ref(false)
  const counting = ref(false)
  /** A code has been sent, so there is something to type. */
  const codeEnabled = ref(false)
  // By the clock, since timers sleep while the phone shows another app.
  let endsAt = 0
  let timer: ReturnType<typeof setInterval> | undefined

  /** The next code may be asked for at once. */
  function reset() {
    clearInterval(timer)
    second.value = start
    counting.value = false
  }

  function tick() {
    second.value = Math.round((endsAt - Date.now()) / 1000)
    // More than at the start: the phone has set its clock back.
    if (second.value <= 0 || second.value > start)
      reset()
  }

  async function request() {
    if (sending.value || counting.value)
      return
    sending.value = true
    try {
      await tappedFor(send)
      codeEnabled.value = true
      counting.value = true
      endsAt = Date.now() + start * 1000
      timer = setInterval(tick, 1000)
    }
    catch {
      // The request has said why.
      codeEnabled.value = false
    }
    sending.value = false
  }

  onUnmounted(() => clearInterval(timer))
  return { second, counting, codeEnabled, ready: computed(() => !sending.value && !counting.value), request, reset }
}
