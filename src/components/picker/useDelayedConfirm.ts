import { ref, watch } from 'vue'

/**
 * Calls `confirm` after the sheet has set `isConfirmed`, but not before all picker columns have stopped scrolling,
 * because on some platforms they only report the selected row then.
 */
export function useDelayedConfirm(isShown: () => unknown, confirm: () => void) {
  /** Whether columns are scrolling, for each `PickerColumns` in the sheet. */
  const isScrolling = ref([false])
  const isConfirmed = ref(false)
  watch(isShown, () => {
    isScrolling.value = [false]
    isConfirmed.value = false
  })
  watch(() => isConfirmed.value && !isScrolling.value.includes(true), isReady => isReady && confirm())
  return { isScrolling, isConfirmed }
}
