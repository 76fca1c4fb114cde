import { ref, watch } from 'vue'

/** Delays `confirm` until all picker columns have stopped scrolling, because they report the selected row only then. */
export function useDelayedConfirm(isShown: () => unknown, confirm: () => void) {
  const moving = ref([false])
  const isConfirmed = ref(false)
  watch(isShown, () => {
    moving.value = [false]
    isConfirmed.value = false
  })
  watch(() => isConfirmed.value && !moving.value.includes(true), isReady => isReady && confirm())
  return { moving, isConfirmed }
}
