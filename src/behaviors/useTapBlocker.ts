import { ref } from 'vue'
import { debounce } from '@/utils/timing'

/**
 * Users aim at what they see. If something else has just appeared there, `blockTaps` sets `blocksTaps` until they have
 * seen it.
 */
export function useTapBlocker() {
  const blocksTaps = ref(false)
  const unblock = debounce(() => { blocksTaps.value = false }, 350)
  function blockTaps() {
    blocksTaps.value = true
    unblock()
  }
  return { blocksTaps, blockTaps }
}
