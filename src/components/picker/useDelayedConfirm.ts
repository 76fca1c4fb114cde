import { ref, watch } from 'vue'

/** Delays `confirm` until all picker columns have stopped scrolling, because they report the selected row only then. */
export function useDelayedConfirm(isShown: () => unknown, confirm: () => void) {
  const scrollingColumns = ref([false])
  const isConfirmed = ref(false)
  watch(isShown, () => {
    scrollingColumns.value = [false]
    isConfirmed.value = false
  })
  watch(() => isConfirmed.value && !scrollingColumns.value.includes(true), isReady => isReady && confirm())
  return { scrollingColumns, isConfirmed }
}
